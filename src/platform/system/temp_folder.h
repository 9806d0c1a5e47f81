#pragma once

#include <QString>

// The temporary folder of one user of the program: a sub-folder of its own, so that clearing it touches no
// other files.
class TempFolder
{
public:
    // Made below base (the system's temporary folder when empty), readable by its owner only.
    static TempFolder make(const QString& base, const QString& userId);

    bool isValid() const
    {
        return !m_path.isEmpty();
    }                                              // false when it can't be made or belongs to someone else
    const QString& path() const { return m_path; } // ends with "/"
    void clear() const;

private:
    QString m_path;
};

// Removes the folders "name-PROCESS-..." whose programs have ended. What only links to a folder stays.
void removeLeftFolders(const QString& parent, const QString& name);
