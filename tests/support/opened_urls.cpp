#include "support/opened_urls.h"

#include <QDesktopServices>
#include <QUrl>

static constexpr const char* schemes[] = {"file", "http", "https", "mailto", "ftp", "javascript"};

OpenedUrls::OpenedUrls()
{
    for (const char* scheme : schemes)
        QDesktopServices::setUrlHandler(scheme, this, "take");
}

OpenedUrls::~OpenedUrls()
{
    for (const char* scheme : schemes)
        QDesktopServices::unsetUrlHandler(scheme);
}

void OpenedUrls::take(const QUrl& url)
{
    m_urls << url.toString();
}
