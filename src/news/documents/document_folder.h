#pragma once

#include <QDate>
#include <QString>

// Folders of PDF files beside the database: research of brokers, and reports on sectors.
QString researchFolder();
QString sectorReportFolder();

QString sectorReportName(const QDate& month); // of the file in it
