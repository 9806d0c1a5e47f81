#include "platform/system/secrets.h"

#include <qt6keychain/keychain.h>

#include <QCoreApplication>

#include <utility>

namespace {

const QString service = QStringLiteral("quorindale");

class KeyStore : public Secrets
{
    void readSecret(const QString& name, QObject* context, Answer answer) override
    {
        auto* job = new QKeychain::ReadPasswordJob(service);
        job->setKey(name);
        QObject::connect(job, &QKeychain::Job::finished, context, [job, answer = std::move(answer)] {
            answer(job->error() == QKeychain::NoError ? job->textData() : QString());
        });
        job->start();
    }

    void writeSecret(const QString& name, const QString& secret, QObject* context, Done done) override
    {
        auto* job = new QKeychain::WritePasswordJob(service);
        job->setKey(name);
        job->setTextData(secret);
        if (done) {
            QObject::connect(job, &QKeychain::Job::finished, context ? context : qApp,
                             [job, done = std::move(done)] { done(job->error() == QKeychain::NoError); });
        }
        job->start();
    }

    void removeSecret(const QString& name) override
    {
        auto* job = new QKeychain::DeletePasswordJob(service);
        job->setKey(name);
        job->start();
    }

    void askStore(QObject* context, Done answer) override
    {
        auto* job = new QKeychain::ReadPasswordJob(service);
        job->setKey(QStringLiteral("none"));
        QObject::connect(job, &QKeychain::Job::finished, context, [job, answer = std::move(answer)] {
            answer(job->error() == QKeychain::NoError || job->error() == QKeychain::EntryNotFound);
        });
        job->start();
    }
};

KeyStore keyStore;
Secrets* current = nullptr;

Secrets& store()
{
    return current ? *current : keyStore;
}

} // namespace

void Secrets::read(const QString& name, QObject* context, Answer answer)
{
    store().readSecret(name, context, std::move(answer));
}

void Secrets::remember(const QString& name, const QString& secret, QObject* context, Done done)
{
    store().writeSecret(name, secret, context, std::move(done));
}

void Secrets::forget(const QString& name)
{
    store().removeSecret(name);
}

void Secrets::ask(QObject* context, Done answer)
{
    store().askStore(context, std::move(answer));
}

Secrets* Secrets::replace(Secrets* other)
{
    return std::exchange(current, other);
}
