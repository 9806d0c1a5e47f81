#pragma once

#include "core/database/database_error.h"

#include <QByteArray>
#include <QString>
#include <QStringList>

#include <firebird/Interface.h>

namespace fb = Firebird;

// The Firebird client library, loaded while the program runs.
class FirebirdClient
{
public:
    // Takes the library that lies in the folder (or its Server/bin), else the system's. Loads each library
    // once.
    static FirebirdClient& forFolder(const QString& folder);

    fb::IMaster* master() const { return m_master; }
    fb::IUtil* util() const { return m_util; }
    fb::IProvider* provider() const { return m_provider; }

    // The server's own words, without the blank lines and dashes between them.
    QString words(const fb::FbException& error) const;

private:
    explicit FirebirdClient(const QString& library);

    fb::IMaster* m_master = nullptr;
    fb::IUtil* m_util = nullptr;
    fb::IProvider* m_provider = nullptr;
};

bool hasCode(const fb::FbException& error, std::initializer_list<ISC_STATUS> codes);

// Releases a client object at the end of the scope.
template <typename T>
class FbRef
{
public:
    FbRef() = default;
    explicit FbRef(T* object) : m_object(object) {}
    FbRef(FbRef&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    FbRef& operator=(FbRef&& other) noexcept
    {
        reset(std::exchange(other.m_object, nullptr));
        return *this;
    }
    ~FbRef() { reset(); }

    void reset(T* object = nullptr)
    {
        if (m_object)
            m_object->release();
        m_object = object;
    }
    // For calls that free the object themselves when they succeed.
    void forget() { m_object = nullptr; }
    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    explicit operator bool() const { return m_object != nullptr; }

private:
    T* m_object = nullptr;
};
