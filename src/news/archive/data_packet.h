#pragma once

#include "news/archive/news_archive.h"

// The list of a news page as it is stored: a "DATAPACKET" document, which other programs read and write too.
QString toDataPacket(const QList<NewsItem>& items);
// Nothing: it is damaged.
std::optional<QList<NewsItem>> newsFromDataPacket(const QString& text);
