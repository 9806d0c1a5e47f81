#pragma once

#include "platform/grid/grid_document.h"

class QPainter;

// The small things that a cell shows beside its text.

constexpr QSize CheckSize(13, 13);
constexpr int SortArrowRoom = 13; // of the arrow at the right of a heading
QSize markSize(CellMark mark);
QRect alignedIn(const QRect& area, const QSize& size, Qt::Alignment align);

void drawMark(QPainter& painter, const QRect& rect, CellMark mark, const QColor& colour);
void drawCheck(QPainter& painter, const QRect& rect, bool ticked, const QColor& colour, const QColor& accent);
void drawPicture(QPainter& painter, const QRect& area, const QImage& picture); // as large as fits
