#pragma once

#include <QString>

// Tables and settings name files below the data folder as "Research\PDF\Abc.pdf", in any letter case.
class DataPaths
{
public:
    explicit DataPaths(const QString& folder);

    const QString& folder() const { return m_folder; } // ends with "/"

    // The real path; parts that don't exist stay as they are written, so that a new file can be made there.
    // Empty when the text leads out of the folder ("..", a drive letter).
    QString resolve(const QString& stored) const;
    QString existing(const QString& stored) const; // empty when there is no such file or folder

    // A folder that a user typed or that was stored on another system: "/" for "\", letter case as on the
    // disk.
    static QString realFolder(const QString& typed);

private:
    QString m_folder;
};
