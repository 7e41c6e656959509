// Make what a view shows the home, front or top view of its document. The transcript holds no cameras: on replay the
// active view's is taken.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class JOxWorldCamera;
class VOxSceneView;

class QVxSetViewHomeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxSetViewHomeReq)

public:
    // A floating home view keeps the direction only, and shows the whole model.
    explicit QVxSetViewHomeReq(const JOxWorldCamera* camera = nullptr, bool isFloating = true);

    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    const JOxWorldCamera* m_camera; // not owned
    bool m_isFloating;
};

// The base of those that need the whole view.
class QVxViewDirectionReq : public ZOxChangeRequest
{
public:
    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

protected:
    QVxViewDirectionReq(JAxStringResource identity, VOxSceneView* view);

    VOxSceneView* m_view; // not owned
};

class QVxSetViewFrontReq : public QVxViewDirectionReq
{
    DECLARE_DYNCREATE(QVxSetViewFrontReq)

public:
    explicit QVxSetViewFrontReq(VOxSceneView* view = nullptr);
    JAxResult _Execute(ZOxSceneDoc* document) override;
};

class QVxSetViewTopReq : public QVxViewDirectionReq
{
    DECLARE_DYNCREATE(QVxSetViewTopReq)

public:
    explicit QVxSetViewTopReq(VOxSceneView* view = nullptr);
    JAxResult _Execute(ZOxSceneDoc* document) override;
};

class QVxResetViewFrontReq : public QVxViewDirectionReq
{
    DECLARE_DYNCREATE(QVxResetViewFrontReq)

public:
    explicit QVxResetViewFrontReq(VOxSceneView* view = nullptr);
    JAxResult _Execute(ZOxSceneDoc* document) override;
};
