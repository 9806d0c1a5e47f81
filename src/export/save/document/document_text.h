#pragma once

class QTextDocument;
class WordBody;

// The text of a page with its headings, lists, tables and pictures.
void writePage(const QTextDocument& page, WordBody& body, double width);
