#pragma once

#include "reports/printable.h"

#include <QWidget>

#include <functional>

class Desk;

// A small window in front of the program that shows one text: the notes of a result, of an event, a remark.
// It has no frame and is dragged by its title. Only one is open at a time, and it goes with the window that
// opened it.
class TFrmPopup : public QWidget, public PrintableWindow
{
    Q_OBJECT

public:
    // Null when the one before stays, because its remark has changed.
    static TFrmPopup* open(Desk& desk, QWidget& owner, const QString& title, const QString& text);
    // A text that can be changed and saved. When saving throws, it stays open with what was typed.
    using Save = std::function<void(const QString& text)>;
    static TFrmPopup* openRemark(Desk& desk, QWidget& owner, const QString& title, const QString& text,
                                 Save save);
    static TFrmPopup* current(); // null: none is open
    static bool closeCurrent();  // false: it stays

    QString title() const;
    QString text() const;

    QString printTitle() const override { return title(); }
    QString GetPrintHeader() const override { return title(); }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

private:
    TFrmPopup(Desk& desk, QWidget& owner);
    void print();
    void save();

    Desk& m_desk;
    class QLabel* const Lbl_title;
    PageView* const MemoNotes;
    class QPushButton* const BtnSave; // for remarks
    Save m_save;
};
