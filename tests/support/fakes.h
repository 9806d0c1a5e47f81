#pragma once

#include "platform/system/secrets.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/messages.h"

#include <functional>

// While one lives, it answers every message box: with the prepared answers in their order, then with each
// message's default. Tests without one get the default too, so no box ever waits. An answer that is not asked
// for, or that the message doesn't offer, fails the test.
class FakeMessages : public Messages
{
public:
    explicit FakeMessages(QList<Button> answers = {});
    ~FakeMessages() override;

    std::function<void()> meanwhile; // what happens while the user reads the next one

    const QList<Message>& shown() const { return m_shown; }
    QStringList texts() const;

private:
    Button ask(const Message& message) override;

    Messages* m_before;
    QList<Button> m_answers;
    QList<Message> m_shown;
};

// The same for dialogs; without a prepared answer they count as cancelled.
class FakeDialogs : public Dialogs
{
public:
    FakeDialogs();
    ~FakeDialogs() override;

    void answer(const QString& text) { answer(QStringList{text}); } // a path, a folder, a text
    void answer(const QStringList& paths);
    void cancel();
    void printTo(const QString& pdfPath);

    std::function<void()> meanwhile; // what happens before the user answers the next one

    const QList<Request>& asked() const { return m_asked; }

private:
    using Answer = std::function<std::optional<QStringList>(const Request&)>;
    std::optional<QStringList> ask(const Request& request) override;

    Dialogs* m_before;
    QList<Answer> m_answers;
    QList<Request> m_asked;
};

// A key store in memory that answers at once.
class FakeSecrets : public Secrets
{
public:
    explicit FakeSecrets(QMap<QString, QString> secrets = {});
    ~FakeSecrets() override;

    const QMap<QString, QString>& all() const { return m_secrets; }

    bool isThere = true; // else it is as on a desktop without one

private:
    void readSecret(const QString& name, QObject* context, Answer answer) override;
    void writeSecret(const QString& name, const QString& secret, QObject* context, Done done) override;
    void removeSecret(const QString& name) override;
    void askStore(QObject* context, Done answer) override;

    Secrets* m_before;
    QMap<QString, QString> m_secrets;
};
