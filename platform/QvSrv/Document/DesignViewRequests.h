// The change requests for the design views of a document. The scene view goes with them, also by undo and redo.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Representation.h"
#include "tqu/Interface.h"

// Keeps what the document's view shows now, and makes that the active design view.
class QVxNewDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxNewDesignViewRequest)

public:
    explicit QVxNewDesignViewRequest(const std::wstring& name = {}); // empty: the next free one

    const TQuRef<ZOxDesignView>& GetDesignView() const { return m_view; } // once it is executed

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    JOxCameraRecord m_camera;
    TQuRef<ZOxDesignView> m_view;
};

class QVxCopyDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCopyDesignViewRequest)

public:
    explicit QVxCopyDesignViewRequest(const std::wstring& name = {}, const std::wstring& copyName = {}); // as above

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name, m_copyName;
};

class QVxActivateDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxActivateDesignViewRequest)

public:
    explicit QVxActivateDesignViewRequest(const std::wstring& name = {});

    void PreviewForPicture() { m_isForPicture = true; } // the cameras of the user's views stay where they are

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    bool m_isForPicture = false;
};

class QVxDeleteDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteDesignViewRequest)

public:
    explicit QVxDeleteDesignViewRequest(const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

class QVxRenameDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxRenameDesignViewRequest)

public:
    explicit QVxRenameDesignViewRequest(const TQuRef<ZOxDesignView>& view = {}, const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxDesignView> m_view;
    std::wstring m_name;
};

// --- Changes of one that isn't locked --------------------------------------------------------------------------------

class QVxDesignViewSettingRequest : public ZOxChangeRequest
{
public:
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

protected:
    QVxDesignViewSettingRequest(JAxStringResource identity, const TQuRef<ZOxDesignView>& view);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    TQuRef<ZOxDesignView> m_view;
};

// Gives the design view a camera, which the scene view takes too when that one is active.
class QVxRestoreDesignViewCameraRequest : public QVxDesignViewSettingRequest
{
    DECLARE_DYNCREATE(QVxRestoreDesignViewCameraRequest)

public:
    explicit QVxRestoreDesignViewCameraRequest(const TQuRef<ZOxDesignView>& view = {},
                                               const JOxCameraRecord& camera = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JOxCameraRecord m_camera;
};

class QVx3daScaleRequest : public QVxDesignViewSettingRequest
{
    DECLARE_DYNCREATE(QVx3daScaleRequest)

public:
    explicit QVx3daScaleRequest(const TQuRef<ZOxDesignView>& view = {}, double scale = ZOxDesignView::kDefaultScale);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    double m_scale;
};

class QVxShowBodyInDesignViewRequest : public QVxDesignViewSettingRequest
{
    DECLARE_DYNCREATE(QVxShowBodyInDesignViewRequest)

public:
    explicit QVxShowBodyInDesignViewRequest(const TQuRef<ZOxDesignView>& view = {}, const ZOxBodyPlace& body = {},
                                            bool isShown = true);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    ZOxBodyPlace m_body;
    bool m_isShown;
};

// Makes requests for those who know a design view by its name only.
class QOxDesignViewRequests : public QOxStaticInterface
{
public:
    virtual SmartPtr<ZOxChangeRequest> MakeDeleteRequest(const std::wstring& name) const = 0;
};
constexpr JAxGUID JAxGuidForQOxDesignViewRequests = JAxGUID::FromName("QOxDesignViewRequests");
