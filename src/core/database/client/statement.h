#pragma once

#include "core/database/client/firebird_client.h"
#include "core/database/result_table.h"
#include "core/database/sql_text.h"

// A statement that the server has prepared, with the buffers for its values and its rows.
class Statement
{
public:
    struct Session
    {
        FirebirdClient& client;
        fb::ThrowStatusWrapper& status;
        fb::IAttachment* attachment;
        fb::ITransaction* transaction;
    };

    // The values tell the types of the parameters where the text leaves them open.
    Statement(const Session& session, const BoundSql& sql, const std::vector<Value>& values);

    bool hasRows() const { return m_hasCursor || m_output; }
    bool changesData() const { return m_changesData; }
    // False when the values are wider than what was prepared for; then it must be prepared again.
    bool fits(const std::vector<Value>& values) const;

    std::shared_ptr<const ResultTable> open(const Session& session, const std::vector<Value>& values);
    int execute(const Session& session, const std::vector<Value>& values);

private:
    struct Slot
    {
        unsigned type = 0;
        unsigned length = 0;
        unsigned offset = 0;
        unsigned nullOffset = 0;
        bool operator==(const Slot&) const = default;
    };

    void describeRows(const Session& session);
    void bind(const Session& session, const std::vector<Value>& values);
    static Slot slotFor(const Slot& declared, const Value& value);
    void setTypes(const Session& session, const std::vector<Slot>& wanted);
    void write(const Session& session, const Slot& slot, const Value& value);
    static ISC_QUAD storeBlob(const Session& session, const QByteArray& bytes);
    void readRow(const Session& session, ResultRows& rows);
    std::string readBlob(const Session& session, ISC_QUAD* id);

    FbRef<fb::IStatement> m_statement;
    bool m_hasCursor = false;
    bool m_changesData = false;

    FbRef<fb::IMessageMetadata> m_declared; // the parameters as the server sees them
    std::vector<Slot> m_declaredSlots;
    FbRef<fb::IMessageMetadata> m_input; // as we send them
    std::vector<Slot> m_inputSlots;
    std::vector<unsigned char> m_inputBuffer;

    FbRef<fb::IMessageMetadata> m_output;
    std::vector<Slot> m_outputSlots;
    std::vector<unsigned char> m_outputBuffer;
    std::shared_ptr<const ResultLayout> m_layout;
};
