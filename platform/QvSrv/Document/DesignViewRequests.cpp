#include "QvSrv/Document/DesignViewRequests.h"

#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

namespace {
class DeleteDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(DeleteDesignViewRequest)

public:
    explicit DeleteDesignViewRequest(const std::wstring& name = {})
        : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_name(name)
    {
    }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const TQuRef<ZOxDesignView> view = ZOxDesignView::Find(*document, m_name);
        if (!view)
            return JAxResult(MSG_QV_NO_DESIGN_VIEW, {m_name});
        TQuRefDeleteTarget(view);
        return {};
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override { arguments(L"Name", m_name); }

private:
    std::wstring m_name;
};

class DesignViewRequests : public QOxDesignViewRequests, public TQuStaticInterface
{
public:
    DesignViewRequests() : TQuStaticInterface(JAxGuidForQOxDesignViewRequests) {}

    SmartPtr<ZOxChangeRequest> MakeDeleteRequest(const std::wstring& name) const override
    {
        return MakeCounted<DeleteDesignViewRequest>(name);
    }
};
const DesignViewRequests s_requests;

JAxResult CheckNewViewName(const ZOxSceneDoc& document, const std::wstring& name)
{
    const bool isFree = YAZxDocument::IsSuitableUserName(name) && !ZOxDesignView::Find(document, name);
    return isFree ? JAxResult() : JAxResult(MSG_QV_DESIGN_VIEW_NAME, {name});
}
} // namespace

IMPLEMENT_CHANGE_REQUEST(DeleteDesignViewRequest, ZOxChangeRequest, L"DeleteDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxCreateDesignViewRequest, ZOxChangeRequest, L"CreateDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxRenameDesignViewRequest, ZOxChangeRequest, L"RenameDesignView")

QVxCreateDesignViewRequest::QVxCreateDesignViewRequest(const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_NEW_DESIGN_VIEW, TQU_CHANGES_MODEL), m_name(name)
{
}

JAxResult QVxCreateDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    if (!QVxLODUtil::IsModelStateOperationSupport(document))
        return JAxResult(MSG_QV_NO_DESIGN_VIEW, {m_name});
    JAxResult result = CheckNewViewName(*document, m_name);
    if (result.IsOk())
        ZOxDesignView::New(*document, m_name);
    return result;
}

void QVxCreateDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
}

QVxRenameDesignViewRequest::QVxRenameDesignViewRequest(const TQuRef<ZOxDesignView>& view, const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_RENAME, TQU_CHANGES_MODEL), m_view(view), m_name(name)
{
}

JAxResult QVxRenameDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    if (!m_view)
        return JAxResult(MSG_QV_OBJECT_GONE);
    if (m_view->GetName() == m_name)
        return {};
    JAxResult result = CheckNewViewName(*document, m_name);
    if (result.IsOk())
        m_view->SetName(m_name);
    return result;
}

void QVxRenameDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"View", m_view);
    arguments(L"Name", m_name);
}
