#include "Control/Styles/UpdateStylesDialog.h"

#include "Control/Styles/Library/Resources.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxUpdateStylesDialog, QVxManageStylesDialog)

void QVxUpdateStylesDialog::InitializeDialog()
{
    InitializeColumns(MSG_UPDATE_STYLES_TITLE,
                      DeepOperation() ? MSG_CACHE_STYLES_EXPLANATION : MSG_UPDATE_STYLES_EXPLANATION,
                      MSG_UPDATE_STYLES_ACTION);
    InitializeFilters(MSG_COMPARED_LIBRARY, MSG_UPDATE_STYLES_TIP, MSG_UPDATE_MATERIALS_TIP, MSG_COMPARED_LIBRARY_TIP);
    if (!DeepOperation())
        EnableChildCheckbox(IDC_MANAGE_STYLES_UPDATE_COMPONENTS);
}

bool QVxUpdateStylesDialog::ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>&) const
{
    const std::wstring library = GetSelectedLibraryID();
    return style->GetReferenceStatus(library) == ZOxStyle::InBoth &&
           style->GetUpdateStatus(library) != ZOxStyle::NoChanges;
}

QVxManageStylesDialog::eListActions QVxUpdateStylesDialog::GetFirstAction(const ZOxStyle& style) const
{
    return style.GetUpdateStatus(GetSelectedLibraryID()) == ZOxStyle::LibraryChanged ? Yes : No;
}

UINT QVxUpdateStylesDialog::GetIDD() const
{
    return IDH_UPDATE_STYLES;
}

void QVxUpdateStylesDialog::OnOK()
{
    if (IsListOutdated())
        return;
    const bool isUndecided = DeepOperation() && !StylesToOverwrite(); // such as rules of sheet metal
    ZOxStyles chosen = isUndecided ? m_givenStyles : GetStyles(Yes);
    std::erase_if(chosen, [&](const TQuRef<ZOxStyle>& style) {
        return !style || style->GetUpdateStatus(GetSelectedLibraryID()) == ZOxStyle::NoChanges;
    });
    const bool losesChanges = std::ranges::any_of(chosen, [&](const TQuRef<ZOxStyle>& style) {
        return style->GetUpdateStatus(GetSelectedLibraryID()) != ZOxStyle::LibraryChanged;
    });
    if (losesChanges && ZOxPrompter::PromptEx(L"qi_QV_UPDATE_STYLES_CONFIRM", this) != IDYES) {
        if (isUndecided)
            QVxDialog::OnCancel(); // there is nothing to decide in its list
        return;
    }

    const SmartPtr<ZOxCompositChangeRequest> composite = QVxCompositeRequests::CreateUpdateCompositeRequest();
    composite->SetErrorHandlingBehavior(ZOxCompositChangeRequest::LeaveOut);
    std::vector<std::pair<ZOxSceneDoc*, ZOxStyles>> documents;
    for (const TQuRef<ZOxStyle>& style : chosen) {
        ZOxSceneDoc* document = KAxDocUtil::DocumentOf(style);
        auto found = std::ranges::find(documents, document, &std::pair<ZOxSceneDoc*, ZOxStyles>::first);
        if (found == documents.end())
            found = documents.insert(found, {document, {}});
        found->second.push_back(style);
    }
    for (const auto& [document, styles] : documents) {
        const auto request = MakeCounted<QVxUpdateStyleRequest>(styles);
        request->SetUpdateLibraryID(GetSelectedLibraryID());
        composite->AddRequest(request, document);
    }
    Execute(*composite);
    if (ZOxView* view = ZOxUtil::GetActiveView())
        view->InvalidateView(ZOX_UPDATE_DISPLAY, true);
}
