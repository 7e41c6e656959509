// What a plane sketch shows beside curves: texts in its display list, pictures and blocks as nodes below its own.
#pragma once

#include "QvVoObjects/Sketch/SketchNode.h"
#include "ky/Text/String.h"

class QVxStringProxy : public VOxModelProxy
{
public:
    explicit QVxStringProxy(const TQuRef<KYxString>& string) : m_string(string) {}

    const TQuRef<KYxString>& GetString() const { return m_string; }

private:
    TQuRef<KYxString> m_string;
};

void AddSketchTexts(WUxSketchNode& node);
void UpdateSketchChildren(WUxSketchNode& node);
