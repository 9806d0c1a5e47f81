#pragma once

#include "screener/model/screener_column.h"

#include <QWidget>

#include <memory>

class EditedScreen;
class PreviewGrid;
class ScreenerRun;

namespace Ui {
class CriteriaPanel;
}

// What the chosen column holds for the companies of the screen, to be made a criterion with a click: a list
// of words or dates, or the smallest and largest number.
class CriteriaPanel : public QWidget
{
    Q_OBJECT

public:
    explicit CriteriaPanel(QWidget* parent = nullptr);
    ~CriteriaPanel() override;

    void show(EditedScreen& edited, PreviewGrid& preview);
    void clear();
    void showValues(); // of the column where the user is
    bool isReading() const { return m_run != nullptr; }

private:
    enum class Shown { Nothing, Words, Dates, Numbers };
    void layOutFor(Shown shown);
    void fill();
    bool isOf(const ScreenerColumn& column) const;
    bool isForColumn(int column) const; // else the user is told
    void addRange();
    void addValue();

    const std::unique_ptr<Ui::CriteriaPanel> m_ui;
    EditedScreen* m_edited = nullptr;
    PreviewGrid* m_preview = nullptr;
    std::unique_ptr<ScreenerRun> m_run;
    Shown m_shown = Shown::Nothing;
    ScreenerColumn m_column; // whose values are shown
};
