#include "support/fakes.h"

#include <gtest/gtest.h>

#include <QPrinter>

FakeMessages::FakeMessages(QList<Button> answers) : m_before(replace(this)), m_answers(std::move(answers)) {}

FakeMessages::~FakeMessages()
{
    replace(m_before);
    if (!m_answers.isEmpty())
        ADD_FAILURE() << m_answers.size() << " prepared answers were not asked for";
}

QStringList FakeMessages::texts() const
{
    QStringList texts;
    for (const Message& message : m_shown)
        texts << message.text;
    return texts;
}

Messages::Button FakeMessages::ask(const Message& message)
{
    m_shown << message;
    if (const auto happening = std::exchange(meanwhile, {}))
        happening();
    if (!m_answers.isEmpty()) {
        const Button answer = m_answers.takeFirst();
        if (!(message.buttons & answer))
            ADD_FAILURE() << "the message \"" << message.text.toStdString() << "\" has no button " << answer;
        return answer;
    }
    if (message.preset != QMessageBox::NoButton)
        return message.preset;
    for (const Button button : {QMessageBox::Ok, QMessageBox::Yes, QMessageBox::Save, QMessageBox::Retry}) {
        if (message.buttons & button)
            return button;
    }
    return QMessageBox::Cancel;
}

FakeDialogs::FakeDialogs() : m_before(replace(this)) {}

FakeDialogs::~FakeDialogs()
{
    replace(m_before);
    if (!m_answers.isEmpty())
        ADD_FAILURE() << m_answers.size() << " prepared answers were not asked for";
}

void FakeDialogs::answer(const QStringList& paths)
{
    m_answers << [paths](const Request&) { return paths; };
}

void FakeDialogs::cancel()
{
    m_answers << [](const Request&) { return std::nullopt; };
}

void FakeDialogs::printTo(const QString& pdfPath)
{
    m_answers << [pdfPath](const Request& request) -> std::optional<QStringList> {
        if (!request.printer) {
            ADD_FAILURE() << "a print dialog was expected, not \"" << request.caption.toStdString() << '"';
            return {};
        }
        request.printer->setOutputFormat(QPrinter::PdfFormat);
        request.printer->setOutputFileName(pdfPath);
        return QStringList();
    };
}

std::optional<QStringList> FakeDialogs::ask(const Request& request)
{
    m_asked << request;
    if (const auto happening = std::exchange(meanwhile, {}))
        happening();
    return m_answers.isEmpty() ? std::nullopt : m_answers.takeFirst()(request);
}

FakeSecrets::FakeSecrets(QMap<QString, QString> secrets)
    : m_before(replace(this)), m_secrets(std::move(secrets))
{
}

FakeSecrets::~FakeSecrets()
{
    replace(m_before);
}

void FakeSecrets::readSecret(const QString& name, QObject*, Answer answer)
{
    answer(m_secrets.value(name));
}

void FakeSecrets::writeSecret(const QString& name, const QString& secret, QObject*, Done done)
{
    if (isThere)
        m_secrets[name] = secret;
    if (done)
        done(isThere);
}

void FakeSecrets::askStore(QObject*, Done answer)
{
    answer(isThere);
}

void FakeSecrets::removeSecret(const QString& name)
{
    m_secrets.remove(name);
}
