#pragma once

#include <QString>

// Folders of PDF files beside the database: research of brokers, and reports on sectors.
QString researchFolder();
QString sectorReportFolder();
