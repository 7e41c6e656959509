// Changes of the plane under the model: of its settings, which the document keeps, and of whether a view shows it.
#pragma once

#include "KU/SceneOptions.h"
#include "ZOSrv/ChangeRequest.h"

class QVxGroundPlaneSettingReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxGroundPlaneSettingReq)

public:
    QVxGroundPlaneSettingReq(); // all that a line of the transcript may leave out is zero
    explicit QVxGroundPlaneSettingReq(const GroundPlaneSetting& settings);

    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    GroundPlaneSetting m_settings;
};

// Of the document's active view. It can't be undone.
class QVxGroundPlaneShowReq : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxGroundPlaneShowReq)

public:
    explicit QVxGroundPlaneShowReq(bool show = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_show;
};
