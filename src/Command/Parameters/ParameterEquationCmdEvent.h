// Asks whoever has rules for the parameters of a document what these say. The Parameters dialog shows them.
#pragma once

#include "Command/Parameters/Resources.h"
#include "tqu/Notifier.h"

#include <map>
#include <string>

class ZOxSceneDoc;

class QVxParameterEquationCmdEvent : public TQuEvent
{
public:
    explicit QVxParameterEquationCmdEvent(ZOxSceneDoc* document)
        : TQuEvent(GetSubject(), ID_PARAMETERS), m_document(document)
    {
    }

    static TQuSubject GetSubject(); // one for all documents

    ZOxSceneDoc* GetDocument() const { return m_document; }
    // To be filled, by the parameters' names. A text is a row of marks and what they belong to, with tabs between: the
    // first text with the mark "o", and without "s", is seen.
    std::map<std::wstring, std::wstring>& GetParameterRules() { return m_rules; }

private:
    ZOxSceneDoc* m_document;
    std::map<std::wstring, std::wstring> m_rules;
};
