/*
 * Switches the document to another drafting standard, or changes the weld type of the one it goes
 * by. Both requests report a missing standard as an error and change nothing then.
 */
#include "QvSrv/Style/SettingsRequests.h"

#include "QvSrv/Style/Resources.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxPartPageReq, ZOxChangeRequest, L"DraftingStandard")
IMPLEMENT_CHANGE_REQUEST(QVxAssemblyPageReq, ZOxChangeRequest, L"WeldStandard")

QVxPartPageReq::QVxPartPageReq(std::wstring standard)
    : ZOxChangeRequest(MSG_QV_ACTIVATE_STYLE, TQU_CHANGES_MODEL), m_standard(std::move(standard))
{
}

JAxResult QVxPartPageReq::_Execute(ZOxSceneDoc* document)
{
    // A standard of the library is copied into the document first, with the styles it uses, so
    // that the default is one of the document's own.
    const TQuRef<ZOxStyle> standard = QVxStyleUtil::NeedStyle(
        KUxStylesManager::FindStyle(document->GetTQuDb(), {ZExStandardStyle::m_sStandardCollectionName, m_standard}),
        *document);
    if (!standard)
        return JAxResult(MSG_QV_NO_STYLE, {m_standard});
    standard->GetOwningCollection()->SetDefaultStyle(standard);
    return {};
}

void QVxPartPageReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Standard", m_standard);
}

QVxAssemblyPageReq::QVxAssemblyPageReq(ZExStandardStyle::StandardType weldStandard)
    : ZOxChangeRequest(MSG_QV_EDIT_STYLE, TQU_CHANGES_MODEL), m_weldStandard(weldStandard)
{
}

JAxResult QVxAssemblyPageReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    // Nobody has named a standard here, so the message gets an empty name.
    if (!standard)
        return JAxResult(MSG_QV_NO_STYLE, {std::wstring()});
    // Data are read and set as a whole; the other settings of the standard pass through unchanged.
    ZExStandardData data = standard->GetData();
    data.weldType = m_weldStandard;
    standard->SetData(data);
    return {};
}

void QVxAssemblyPageReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Welds", m_weldStandard);
}
