#pragma once

#include "export/header_footer.h"

#include <QDialog>

class QCheckBox;
class QPlainTextEdit;

// The texts that a user adds to one print.
class THeaderFooterDialog : public QDialog
{
    Q_OBJECT

public:
    explicit THeaderFooterDialog(QWidget* parent = nullptr);

    TCustomHeaderFooter settings() const;

private:
    struct Part
    {
        QCheckBox* allow;
        QCheckBox* merge;
        QPlainTextEdit* text;
    };
    Part addPart(const QString& name, const QString& place);

    Part m_header;
    Part m_footer;
};
