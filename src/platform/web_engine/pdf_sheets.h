#pragma once

#include <QByteArray>
#include <QList>
#include <QPromise>

// The pages of a PDF file as PNG files, which take a fiftieth of the memory of a picture. It is work for a
// thread.
void drawSheets(QPromise<QList<QByteArray>>& sheets, const QByteArray& pdf);
