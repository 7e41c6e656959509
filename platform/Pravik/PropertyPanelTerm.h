// The panel of the heads-up display's fields, when a module brings one.
#pragma once

class JEVxPropertyPanelTerm
{
public:
    static JEVxPropertyPanelTerm* Get(); // null: there is none
    static void Set(JEVxPropertyPanelTerm* panel);

    virtual ~JEVxPropertyPanelTerm() = default;
    virtual bool IsApplyingPreset() const = 0;
    virtual void _SetFocusToHUD(bool select) = 0;
};
