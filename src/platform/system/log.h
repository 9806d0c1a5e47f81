#pragma once

#include <QLoggingCategory>

// Warnings under these fail the test in which they are logged, unless it expects them.
Q_DECLARE_LOGGING_CATEGORY(sqlLog)    // "quorindale.sql": statements that the server refuses
Q_DECLARE_LOGGING_CATEGORY(uiLog)     // "quorindale.ui": errors that handlers let out
Q_DECLARE_LOGGING_CATEGORY(systemLog) // "quorindale.system": settings, files, programs, secrets
