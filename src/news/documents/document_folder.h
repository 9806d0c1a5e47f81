#pragma once

#include <QString>

// PDF files beside the database: research of brokers, and reports on sectors.
QString researchFolder();
QString sectorReportFolder();

// A file that data names, "2026\june.pdf". Empty when the name leads out of the folder.
QString fileInFolder(const QString& folder, QString name);
