/*
 * Keeps one merged name for the appearances and one for the materials of the selection, and
 * answers the toolbar's request with them. The Add methods feed a selection into these names and
 * start anew on a reset; once two names differ, a text that they vary takes the place of the name
 * until the next reset. Notify copies the name that fits the event's code into the event.
 */
#include "Command/Material/QATMaterialsObserver.h"

#include "Command/Material/Resources.h"
#include "JAx/Message.h"
#include "KU/MaterialStyle.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "ky/Part/Part.h"

QVxQATMaterialsObserver::QVxQATMaterialsObserver(TQuSubject command)
    : TQuOneObjectObserver(command, TQuEventMask(QVxUpdateQATCmdEvent::Appearance) & kBeforeChange)
{
}

bool QVxQATMaterialsObserver::Notify(TQuEvent& event)
{
    if (auto* const request = dynamic_cast<QVxUpdateQATCmdEvent*>(&event)) {
        if (request->GetCode() == QVxUpdateQATCmdEvent::Appearance)
            request->name = m_appearance.name;
        else if (request->GetCode() == QVxUpdateQATCmdEvent::Material)
            request->name = m_material.name;
    }
    // The answer travels in the event's name, so false is returned whether or not it was filled.
    return false;
}

// Red, Red, Blue gives the text that they vary at the third call; isUniform is then false, so a
// fourth name changes nothing.
void QVxQATMaterialsObserver::Merged::Add(const std::wstring& next)
{
    if (name.empty()) {
        name = next;
    } else if (isUniform && name != next) {
        name = JAxUtil::LoadJAxMessage(MSG_APPEARANCES_VARY);
        isUniform = false;
    }
}

bool QVxQATMaterialsObserver::AddAppearanceOf(const SmartPtr<ZOxSelection>& selection, bool reset)
{
    if (reset)
        ResetAppearance();
    // An empty selection adds nothing, so together with a reset it just clears the name and gives
    // true.
    if (selection)
        m_appearance.Add(
            QVxTavrineUtil::GetAssetUIName(QVxTavrineUtil::GetAppearanceAssetFromSelectedObject(selection)));
    return m_appearance.isUniform;
}

namespace {
// Only a part that is picked as a whole has one.
TQuRef<KYxPart> GetPartOf(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto part = DynamicCast<QIxPartSelection>(selection))
        return part->GetPart();
    const auto* const util =
        TQu::StaticInterfaceSet().Find<QOxOccurrenceSelectionUtil>(JAxGuidForQOxOccurrenceSelectionUtil);
    KYxOccurrencePath path;
    if (!util || !util->IsOccurrence(selection) || !util->GetOccurrencePath(selection, path))
        return {};
    return TQuRefCast<KYxPart>(KYxOccurrenceUtil::GetComponent(path));
}
} // namespace

bool QVxQATMaterialsObserver::AddMaterialOf(const SmartPtr<ZOxSelection>& selection, bool reset)
{
    if (reset)
        ResetMaterial();
    if (const TQuRef<KYxPart> part = GetPartOf(selection)) {
        const TQuRef<ZOxMaterialStyle> material = ZOxMaterialStyle::GetActive(*TQu::DatabaseOf(part));
        m_material.Add(material ? material->GetStyleName() : std::wstring());
    }
    return m_material.isUniform;
}

bool QVxQATMaterialsObserver::AddSelection(const SmartPtr<ZOxSelection>& selection, bool reset)
{
    // Both are called before the results are combined, as || would skip the material once the
    // appearances are uniform.
    const bool hasOneAppearance = AddAppearanceOf(selection, reset);
    const bool hasOneMaterial = AddMaterialOf(selection, reset);
    return hasOneAppearance || hasOneMaterial;
}
