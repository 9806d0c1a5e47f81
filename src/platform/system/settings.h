#pragma once

#include <QHash>
#include <QString>
#include <QStringList>

// Settings of the installation, as "name=value" lines. Of the places tried in order, the first file that
// exists is the only one read and written; names are compared without regard to letter case. A value may hold
// any characters.
class Settings
{
public:
    // /etc/quorindale/settings, then the user's configuration folder; QUORINDALE_SETTINGS names another file
    // instead.
    static QStringList standardPlaces();

    explicit Settings(const QStringList& places = standardPlaces());

    QString value(const QString& name, const QString& fallback = {}) const;
    bool contains(const QString& name) const;

    // Empty when saved, else a text for the user that says why not.
    [[nodiscard]] QString setValue(const QString& name, const QString& value);
    [[nodiscard]] QString remove(const QString& name);

    const QString& path() const { return m_path; }

private:
    QString change(const QString& name, const QString* value);

    QString m_path;
};
