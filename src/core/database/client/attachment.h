#pragma once

#include "core/database/client/firebird_client.h"

#include <functional>
#include <optional>

// Where a database is: a file of this machine or a path on a server.
struct DatabasePlace
{
    explicit DatabasePlace(const QString& name); // a file, or "server:path"

    bool isLocal() const { return server.isEmpty(); }
    QString shownFile() const;
    // Of the file, whatever is written to it; another one in its place differs. None without a file.
    using Identity = std::optional<std::pair<quint64, quint64>>;
    Identity identity() const;

    QString server;
    QString file;
};

using AttachOptions = std::function<void(fb::IXpbBuilder&, fb::ThrowStatusWrapper&)>;

// Throws what the client library throws.
FbRef<fb::IAttachment> attach(FirebirdClient& client, fb::ThrowStatusWrapper& status,
                              const DatabasePlace& place, const AttachOptions& options, bool create = false);

void detach(fb::IAttachment& attachment, fb::ThrowStatusWrapper& status);

// Why attaching failed, in plain words.
DatabaseError attachError(const FirebirdClient& client, const DatabasePlace& place, const QString& user,
                          const fb::FbException& error);
