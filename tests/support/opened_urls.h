#pragma once

#include "platform/system/desktop.h"

#include <QStringList>

// While it lives, addresses that the desktop would open come here.
class OpenedUrls
{
public:
    OpenedUrls();
    ~OpenedUrls();
    OpenedUrls(const OpenedUrls&) = delete;
    OpenedUrls& operator=(const OpenedUrls&) = delete;

    const QStringList& urls() const { return m_urls; }

private:
    UrlOpener m_before;
    QStringList m_urls;
};
