// What the user has looked at last in the styles editor, as it was written there.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

class ZOxStylesEditorPreferences : public ZOxPreferenceGroup
{
public:
    struct Selection
    {
        std::wstring scope;        // the filter
        std::wstring parent, item; // empty: a collection was selected
    };

    ZOxStylesEditorPreferences() : ZOxPreferenceGroup(L"StylesEditor") {}

    Selection GetSelection(bool ofDrawings) const
    {
        const std::wstring kind = ofDrawings ? L"Drawing" : L"Model";
        return {GetText(kind + L"Scope"), GetText(kind + L"Parent"), GetText(kind + L"Item")};
    }
    void SetSelection(bool ofDrawings, const Selection& selection)
    {
        const std::wstring kind = ofDrawings ? L"Drawing" : L"Model";
        SetText(kind + L"Scope", selection.scope);
        SetText(kind + L"Parent", selection.parent);
        SetText(kind + L"Item", selection.item);
    }
};
