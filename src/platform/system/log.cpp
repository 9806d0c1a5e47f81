#include "platform/system/log.h"

Q_LOGGING_CATEGORY(sqlLog, "quorindale.sql", QtInfoMsg)
Q_LOGGING_CATEGORY(uiLog, "quorindale.ui", QtInfoMsg)
Q_LOGGING_CATEGORY(systemLog, "quorindale.system", QtInfoMsg)
