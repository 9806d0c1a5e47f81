#pragma once

#include "screener/model/screener_definition.h"

// A screen as XML: the form in which it is saved, shared and kept beside its output. Other programs write and
// read these documents too, so their form is fixed, down to blanks and line ends.

QString WriteScreenerXml(const ScreenerDefinition& screen);
// Throws std::runtime_error with words for the user when the text is no such document, or a damaged one.
ScreenerDefinition ReadScreenerXml(const QString& document);

// "[Net Sales] , [Net Profit]": the fields of a screen, from its document up to the end of <GrdPreview>.
QString fieldsOfDocument(const QString& beginning);

// "<NAME>text</NAME>" with the line end that documents have.
inline const QString DocumentLineEnd = QStringLiteral("\r\n");
QString elementText(const QString& name, const QString& text);

// Texts have "$" and "@" in place of "<" and ">", which is why an own "$" comes back as "<".
QString EscapeScreenerXml(const QString& text);
QString UnescapeScreenerXml(const QString& text);
// Unlike those of the screen, texts of results keep their single quotes, and their own "$" and "@", which are
// written as numbers.
QString EscapeResult(const QString& text);

// A document taken apart: an element with its text and the elements within it. Throws like ReadScreenerXml.
struct DocumentElement
{
    QString name;
    QString text;
    QList<DocumentElement> children;

    const DocumentElement* child(const QString& name) const; // in any letter case; null: none
    QString textOf(const QString& childName) const;
};
DocumentElement readDocument(const QString& document);
ScreenerDefinition ReadScreenerXml(const DocumentElement& document);
