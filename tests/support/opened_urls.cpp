#include "support/opened_urls.h"

#include <QUrl>

OpenedUrls::OpenedUrls() : m_before(setUrlOpener([this](const QUrl& url) { m_urls << url.toString(); })) {}

OpenedUrls::~OpenedUrls()
{
    setUrlOpener(m_before);
}
