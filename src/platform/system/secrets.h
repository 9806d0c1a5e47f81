#pragma once

#include <QObject>
#include <QString>

#include <functional>

// Passwords that the user wants remembered, in the key store of the desktop. Without one nothing is
// remembered. The store may ask the user to unlock it, so answers come later; none comes once context is
// gone.
class Secrets
{
public:
    using Answer = std::function<void(const QString& secret)>;
    using Done = std::function<void(bool remembered)>;

    virtual ~Secrets() = default;

    static void read(const QString& name, QObject* context,
                     Answer answer); // empty when nothing is remembered
    static void remember(const QString& name, const QString& secret, QObject* context = nullptr,
                         Done done = {});
    static void forget(const QString& name);
    // Whether there is a key store that would remember anything.
    static void ask(QObject* context, Done answer);

protected:
    virtual void readSecret(const QString& name, QObject* context, Answer answer) = 0;
    virtual void writeSecret(const QString& name, const QString& secret, QObject* context, Done done) = 0;
    virtual void removeSecret(const QString& name) = 0;
    virtual void askStore(QObject* context, Done answer) = 0;
    static Secrets* replace(Secrets* store); // null brings the real one back; returns the one before
};
