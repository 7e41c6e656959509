/*
 * Purges styles with one request for each document that has a style marked Yes, all in one
 * composite. The selected library governs the work: it affects which styles are listed, how they
 * are marked at first and whether their loss calls for a question. OnOK collects the documents,
 * builds their requests and asks at most once before it executes them together.
 */
#include "Control/Styles/PurgeStylesDialog.h"

#include "Control/Styles/Library/Resources.h"
#include "KU/TavrineLib.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"

IMPLEMENT_DYNAMIC(QVxPurgeStylesDialog, QVxManageStylesDialog)

void QVxPurgeStylesDialog::InitializeDialog()
{
    InitializeColumns(MSG_PURGE_STYLES_TITLE, MSG_PURGE_STYLES_EXPLANATION, MSG_PURGE_STYLES_ACTION);
    InitializeFilters(MSG_COMPARED_LIBRARY, MSG_PURGE_STYLES_TIP, MSG_PURGE_MATERIALS_TIP, MSG_COMPARED_LIBRARY_TIP);
    CheckDlgButton(IDC_MANAGE_STYLES_SUB_STYLES, BST_CHECKED);
    GetDlgItem(IDC_MANAGE_STYLES_SUB_STYLES)->ShowWindow(SW_SHOW);
    EnableChildCheckbox(IDC_MANAGE_STYLES_OF_COMPONENTS);
}

bool QVxPurgeStylesDialog::ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>&) const
{
    return style->GetPurgeCheck(GetSelectedLibraryID()) != ZOxStyle::Used;
}

// What the library has too is no loss.
QVxManageStylesDialog::eListActions QVxPurgeStylesDialog::GetFirstAction(const ZOxStyle& style) const
{
    return style.GetPurgeCheck(GetSelectedLibraryID()) == ZOxStyle::SafeToPurge ? Yes : No;
}

UINT QVxPurgeStylesDialog::GetIDD() const
{
    return IDH_PURGE_STYLES;
}

// The request purges whatever nothing uses of the listed collections, except what the user wants to keep and what the
// filters hide.
SmartPtr<QVxPurgeStyleRequest> QVxPurgeStylesDialog::MakeRequest(ZOxSceneDoc& document) const
{
    const ZOxStyles purged = GetStyles(Yes);
    ZOxStyles kept = GetStyles(No);
    // The list can hold styles of several documents, while a request works on one.
    std::erase_if(kept, [&](const TQuRef<ZOxStyle>& style) { return KAxDocUtil::DocumentOf(style) != &document; });
    const std::vector<std::string> collections = GetOfferedCollections(document);
    // Styles of an unticked kind aren't in the list, so GetStyles(No) lacks them. They have to be
    // kept expressly, or the request would purge those that nothing uses.
    for (const std::string& name : collections)
        if (!IsTicked(KUxTavrineLibManager::HoldsCollection(name) ? IDC_MANAGE_STYLES_MATERIALS
                                                                  : IDC_MANAGE_STYLES_STYLES))
            for (const TQuRef<ZOxStyle>& hidden :
                 KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(name)->GetAllStyles(StylesOfDocument))
                kept.push_back(hidden);
    return MakeCounted<QVxPurgeStyleRequest>(collections, kept, IsTicked(IDC_MANAGE_STYLES_SUB_STYLES));
}

bool QVxPurgeStylesDialog::WouldBeLost(const ZOxStyle& style) const
{
    // A style that is in both places without changes is no loss; one that the library lacks or has
    // in another state is. Styles with ManualPurge don't count as a loss in either case.
    const std::wstring library = GetSelectedLibraryID();
    return style.GetPurgePolicy() != ZOxStyle::ManualPurge && (style.GetReferenceStatus(library) != ZOxStyle::InBoth ||
                                                               style.GetUpdateStatus(library) != ZOxStyle::NoChanges);
}

void QVxPurgeStylesDialog::OnOK()
{
    // A document whose rows all say No gets no request, so nothing is purged there.
    std::vector<ZOxSceneDoc*> documents;
    for (const TQuRef<ZOxStyle>& style : GetStyles(Yes))
        if (ZOxSceneDoc* document = KAxDocUtil::DocumentOf(style); !std::ranges::count(documents, document))
            documents.push_back(document);

    const SmartPtr<ZOxCompositChangeRequest> composite = QVxCompositeRequests::CreatePurgeCompositeRequest();
    composite->SetErrorHandlingBehavior(ZOxCompositChangeRequest::LeaveOut);
    bool losesSomething = false;
    for (ZOxSceneDoc* document : documents) {
        const SmartPtr<QVxPurgeStyleRequest> request = MakeRequest(*document);
        // The request itself is asked, since it can purge more than the rows marked Yes.
        losesSomething |= std::ranges::any_of(request->FindPurged(*document),
                                              [this](const TQuRef<ZOxStyle>& style) { return WouldBeLost(*style); });
        composite->AddRequest(request, document);
    }
    // Any answer but Yes executes nothing and leaves the dialog open. Without a row marked Yes the
    // composite is empty and runs without a question.
    if (!losesSomething || ZOxPrompter::PromptEx(L"qi_QV_PURGE_STYLES_CONFIRM", this) == IDYES)
        Execute(*composite);
}
