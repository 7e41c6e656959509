// Texts, questions and warnings of QVxUIUtil.
#include "JAx/Util.h"
#include "MFC/App.h"
#include "MFC/ComboBox.h"
#include "QiKy/FlatPatternUtil.h"
#include "Util/Resources.h"
#include "Util/UIUtil.h"
#include "Windows/System/Library.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "Ze/UnitUtil.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

// --- Texts in combo boxes --------------------------------------------------------------------------------------------

static int AddString(CComboBox& combo, const CString& text, long data)
{
    // A sorted box may put the text anywhere, so the data goes to the index that the box answers
    // and not to the last one.
    const int index = combo.AddString(text);
    if (index != CB_ERR)
        combo.SetItemData(index, data);
    return index;
}

static CString LoadResource(int id)
{
    CString text;
    text.LoadString(id);
    return text;
}

int QVxUIUtil::LoadAString(CComboBox& combo, int id)
{
    return combo.AddString(LoadResource(id));
}

int QVxUIUtil::LoadAString(CComboBox& combo, int id, long data)
{
    return AddString(combo, LoadResource(id), data);
}

int QVxUIUtil::LoadAString(CComboBox& combo, const JAxStringResource& message)
{
    return combo.AddString(JAxUtil::LoadJAxMessage(message));
}

int QVxUIUtil::LoadAString(CComboBox& combo, const JAxStringResource& message, long data)
{
    return AddString(combo, JAxUtil::LoadJAxMessage(message), data);
}

CString QVxUIUtil::LoadQvString(UINT id)
{
    CString text;
    // GetModuleHandle finds the library only if it is loaded already and adds no reference, so
    // nothing has to be freed. If the library isn't there, or lacks the text, the default
    // resources are asked.
    const HMODULE library = GetModuleHandle(ToPath(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll")));
    if (!library || !text.LoadString(library, id))
        text.LoadString(id);
    return text;
}

void QVxUIUtil::FillLinearUnitsList(CComboBox& combo, bool withKilometers)
{
    using Unit = ZExUnitUtil;
    // Cleared first, so the list can be filled again when the choice about kilometers changes.
    // Callers should read the unit from the item's data, since its index shifts when kilometers
    // are left out.
    combo.ResetContent();
    for (const auto unit : {Unit::Centimeter, Unit::Millimeter, Unit::Meter, Unit::Kilometer, Unit::Inch, Unit::Foot,
                            Unit::Yard, Unit::Mile, Unit::Micron})
        if (withKilometers || unit != Unit::Kilometer)
            AddString(combo, Unit::GetUnitString(unit), unit);
}

// --- Questions and warnings ------------------------------------------------------------------------------------------

int QVxUIUtil::DoBOMErrorMessageBox(eBOMErrorMessageBox kind, CWnd* /*parent*/)
{
    // Takes the caption before the text, the other way round than the message box does. Where a
    // question changes rows or numbers, its type makes the second button, No, the default, so that
    // Enter alone changes nothing.
    const auto ask = [](uint32_t caption, uint32_t text, UINT type) {
        return JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(text), JAxUtil::LoadJAxMessage(caption), type);
    };
    switch (kind) {
    case BOMViewDisabled:
        return ask(MSG_BOM_CAPTION, MSG_BOM_VIEW_DISABLED, MB_OKCANCEL | MB_ICONINFORMATION);
    case BOMViewReadOnly:
        return ask(MSG_BOM_CAPTION, MSG_BOM_VIEW_READ_ONLY, MB_OK | MB_ICONINFORMATION);
    case BOMRenumberItems:
        return ask(MSG_BOM_RENUMBER_CAPTION, MSG_BOM_RENUMBER, MB_YESNO | MB_ICONINFORMATION | MB_DEFBUTTON2);
    case BOMNotUnique:
        return AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_BOM_NOT_UNIQUE));
    case BOMNothingToExport:
        return AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_BOM_NOTHING_TO_EXPORT));
    case BOMDeleteRows:
        return ask(MSG_BOM_DELETE_CAPTION, MSG_BOM_DELETE, MB_YESNO | MB_ICONINFORMATION | MB_DEFBUTTON2);
    case BOMSaveChanges:
        return AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_BOM_SAVE_CHANGES), MB_YESNOCANCEL | MB_ICONEXCLAMATION);
    }
    // Reached only with a value outside the enumeration, as each case returns the user's answer.
    return 0;
}

int QVxUIUtil::DoBOMErrorPrompt(eBOMErrorPrompt kind)
{
    // Indexed by eBOMErrorPrompt, so both must keep the same order: BOMPaste is 9 and finds the
    // tenth key, that of the paste error. A new kind needs its key at the same place.
    static constexpr const wchar_t* kKeys[] = {
        L"qi_BOM_READONLY_WARNING",
        L"qi_BOM_DPROPERTYDATATYPES_WARNING",
        L"qi_BOM_ENABLEBOMVIEW_WARNING",
        L"qi_BOM_PUBLISHBOM_WARNING",
        L"qi_BOM_PUBLISHROLLUPERROR_WARNING",
        L"qi_BOM_QUANTITYROLLUPERROR_WARNING",
        L"qi_BOM_INVALIDMATERIAL_WARNING",
        L"qi_BOM_DPROPERTYDATATYPESCLEARVALUE_WARNING",
        L"qi_BOM_RENUMBERLOCKEDDETAILIDS_WARNING",
        L"qi_BOM_PASTE_ERROR",
        L"qi_BOM_FIND_REPLACE_ERROR",
        L"qi_BOM_CAPITALIZE_FORMULAS_WARNING",
        L"qi_BOM_REPLACE_FORMULAS_WARNING",
    };
    // As an unsigned number a negative kind becomes huge, so this one comparison covers both ends.
    // Out of range nothing is shown and the answer is 0.
    return size_t(kind) < std::size(kKeys) ? ZOxPrompter::PromptEx(kKeys[kind]) : 0;
}

// Asks the interface set anew at each call. The answer may be null, which the callers have to
// check before they use it.
static const QOxFlatPatternUtil* FlatPatterns()
{
    return TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
}

void QVxUIUtil::GiveVKLFlatPatternWarning(ZOxSceneDoc* document)
{
    const QOxFlatPatternUtil* flatPatterns = FlatPatterns();
    if (!document || !JAxUtil::IsPromptingEnabled() || !flatPatterns || !flatPatterns->IsShowingFlatPattern(document))
        return;
    // The cast gives null for a component that isn't a part. The list of features is then empty,
    // and no warning appears.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    const std::vector<TQuRef<KYxFeature>> features = part ? part->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>();
    const auto isSketchOrWorkFeature = [](const TQuRef<KYxFeature>& feature) {
        return TQuRefCast<KYxPlanarSketch>(feature) || TQuRefCast<KYxGeometry3>(feature);
    };
    // Exactly one feature, and neither a sketch nor 3D geometry. As soon as an edit has added a
    // second feature the count no longer fits, which keeps the warning from coming back.
    if (features.size() == 1 && !isSketchOrWorkFeature(features[0])) // the flat pattern: this is the first edit
        ZOxPrompter::PromptEx(L"qi_QV_FLAT_EDITS_NOT_IN_FOLDED");
}

int QVxUIUtil::DoPromptKDRFileName(CString& fileName, UINT titleId, KAxUtilTypes::EFileDialogType type)
{
    std::wstring filter;
    // Each file type adds a pair of name and pattern, both closed by a bar: name F and extensions
    // E become "F|*E|". An extension without a translator is left out, so the filter may offer one
    // type or none.
    for (const wchar_t* extension : {L"kdr", L"zfq"}) // the drawings themselves first
        if (const auto* translator = ZOxAppletManager::GetAppletManager()->GetTranslatorDataFromFileExt(extension))
            filter += translator->TranslatorFilter() + L"|*" + translator->TranslatorExtensions() + L"|";
    return ZOxDocManagerUI::Get()->DoPromptFileName(fileName, titleId, OFN_FILEMUSTEXIST, type, filter, L"kdr");
}

// An empty path means that the document was never saved. Level of detail members and substitutes
// are exempt and answer false, as does a database without a document or representation.
bool QVxUIUtil::NeedSaveDocForCreatingView(const TQuDatabase* database)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(database);
    const YAZxRep* rep = document ? document->GetYAZxRep() : nullptr;
    return rep && !rep->IsLODMemberRep() && !rep->IsSubstituteRep() && document->GetPathName().empty();
}

int QVxUIUtil::SaveDocForDrawingView(ZOxSceneDoc* document)
{
    if (!document)
        return 0;
    // A document that needs no saving passes without a question.
    if (!NeedSaveDocForCreatingView(&document->GetTQuDb()))
        return 1;
    // Tested before the question about saving: while the flat pattern is edited the view is
    // refused anyway, and the user shouldn't save for nothing.
    if (const QOxFlatPatternUtil* flatPatterns = FlatPatterns();
        flatPatterns && flatPatterns->IsEditingFlatPattern(document)) {
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_NO_VIEW_OF_FLAT_PATTERN));
        return 0;
    }
    // Cancel skips the saving. The answer is 1 only if the user agrees and the document is then
    // saved as well.
    return AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_SAVE_FOR_VIEW), MB_OKCANCEL) == IDOK &&
           ZOxDocManagerUI::Get()->SaveDocument(document);
}
