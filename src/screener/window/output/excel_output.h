#pragma once

#include "platform/windows/busy_scope.h"
#include "screener/model/screener_definition.h"

#include <QObject>

#include <memory>

class Desk;
class ScreenerReader;
class TFIBXConnection;
class TRecordSet;

// Reads what a screen finds, on a thread of its own, and writes it to a spreadsheet without a sheet in the
// window. Goes by itself when it is done.
class ExcelOutput : public QObject
{
    Q_OBJECT

public:
    ExcelOutput(TFIBXConnection& database, const ScreenerDefinition& screen, const QString& editedSql,
                Desk& desk, QObject* parent);
    ~ExcelOutput() override; // ends the statement

signals:
    void written();
    void failed(); // after the message

private:
    void write(TRecordSet& rows);

    Desk& m_desk;
    const std::unique_ptr<ScreenerReader> m_reader;
    BusyScope m_busy;
};
