#include "Scene/Special/EntrySelections.h"

#include "QE/DocManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "Scene/Special/Resources.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

const JAxHierPath* QVxEntrySelection::GetHierPath(const std::type_info& type, bool)
{
    return type == typeid(QExAbsPath) ? &m_path : nullptr;
}

// --- 3D printing -----------------------------------------------------------------------------------------------------

JAxSelection* QVx3DPrinterDocSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    const auto manager = named ? TQuRefCast<JUx3DPrintMgr>(named->ObjectRef()) : nullptr;
    const ZOxSceneDoc* document = manager ? KAxDocUtil::DocumentOf(manager) : nullptr;
    const QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    if (!browser)
        return nullptr;
    const QExAbsPath path =
        QExBrowserUtil::GetChildrenPathByType(QExAbsPath({browser->GetRoot()}), JUx3DPrinterDocEntry::_GetMeta());
    return path.IsEmpty() ? nullptr : new QVx3DPrinterDocSelection(manager, path);
}

bool QVx3DPrinterDocSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto document = DynamicCast<QVx3DPrinterDocSelection>(other);
    return document && document->m_manager == m_manager;
}

JAxResult QVx3DPrinterDocSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    request = nullptr;
    return {};
}

JAxResult QVx3DPrinterDocSelection::Rename(const std::wstring&, SmartPtr<ZOxChangeRequest>& request)
{
    request = nullptr;
    return {};
}

std::wstring QVx3DPrinterDocSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_3D_PRINT);
}

KUxPathedObject QVx3DPrinterDocSelection::OnTarget() const
{
    constexpr KUx::ObjectTypeEnum kPrintManager = 0x7F00000D;
    if (!m_manager)
        return {};
    return {KUxPath(TQu::DatabaseOf(m_manager)), MakeCounted<KUxIDedObject>(m_manager, kPrintManager)};
}

// --- Client features -------------------------------------------------------------------------------------------------

bool QIxDummyClientFeatureSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto feature = DynamicCast<QIxDummyClientFeatureSelection>(other);
    return feature && feature->GetPath().Entry() == GetPath().Entry();
}

std::wstring QIxDummyClientFeatureSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_CLIENT_FEATURE);
}
