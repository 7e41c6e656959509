// The names of the material and the appearance that the quick-access toolbar shows while a command with a browser runs:
// those of what is picked, or that they vary.
#pragma once

#include "Command/Document/Resources.h"
#include "KU/Selection.h"
#include "Windows/SmartPtr.h"
#include "tqu/Notifier.h"

#include <string>

// The toolbar sends this to the running command.
class QVxUpdateQATCmdEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        Appearance = ID_SELECTED_COLOR_STYLE,
        Material = ID_SELECTED_MATERIAL,
    };
    QVxUpdateQATCmdEvent(TQuSubject command, ECode code) : TQuEvent(command, code) {}

    std::wstring name; // filled by whoever knows it
};

class QVxQATMaterialsObserver : public TQuOneObjectObserver
{
public:
    explicit QVxQATMaterialsObserver(TQuSubject command);

    bool Notify(TQuEvent& event) override;

    void ResetAppearance() { m_appearance = {}; }
    void ResetMaterial() { m_material = {}; }
    // They answer whether all have had the same name so far. A reset comes first.
    bool AddAppearanceOf(const SmartPtr<ZOxSelection>& selection, bool reset);
    bool AddMaterialOf(const SmartPtr<ZOxSelection>& selection, bool reset);
    bool AddSelection(const SmartPtr<ZOxSelection>& selection, bool reset); // both; false: both names vary

private:
    struct Merged
    {
        std::wstring name{};
        bool isUniform = true;

        void Add(const std::wstring& next);
    };

    Merged m_appearance, m_material;
};
