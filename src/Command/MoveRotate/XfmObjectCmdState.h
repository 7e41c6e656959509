// Lets the user move and turn an object, and shows a copy of it where it is going to be. Without an object only a place
// is chosen.
#pragma once

#include "Command/MoveRotate/XfmCmdState.h"
#include "VOData/DisplayList.h"

class QVx3dXfmTransientPreview;

class QVx3dXfmObjectCmdState : public QVx3dXfmCmdState
{
    DECLARE_MESSAGE_MAP()

public:
    QVx3dXfmObjectCmdState();
    explicit QVx3dXfmObjectCmdState(const PkGeMatrix3d& triad, const TQuRef<TQuIDed>& object = {},
                                    const PkGeMatrix3d& objectXform = {}, const TQuRef<VOxDisplayList>& objectDL = {});
    ~QVx3dXfmObjectCmdState() override;

    void SetInitialXformOfObject(const PkGeMatrix3d& transform) { m_initialXformOfObject = transform; }
    void SetObject(const TQuRef<TQuIDed>& object) { m_object = object; }
    void SetObjectDL(const TQuRef<VOxDisplayList>& list) { m_objectDL = list; } // what the copy looks like
    const TQuRef<TQuIDed>& GetObject() const { return m_object; }

    void OnActivateEvent() override { CreateObjectPreviewGraphics(); }
    void OnObjectMoveEvent() override { UpdateObjectPreviewGraphics(); }
    void OnUndoMoveSequenceEvent() override { UpdateObjectPreviewGraphics(); }
    void OnTerminateEvent() override { RemoveObjectPreviewGraphics(); }
    const PkGeMatrix3d& GetInitialXformOfObject() const override { return m_initialXformOfObject; }
    bool IfMovingExistingObject() const override { return bool(m_object); }
    bool IfCannotAssumeAnythingAboutTransactions() const override { return false; }

    // --- For other modules
    const TQuRef<VOxDisplayList>& GetObjectDL() const { return m_objectDL; }

protected:
    virtual void CreateObjectPreviewGraphics();
    virtual void UpdateObjectPreviewGraphics();
    virtual void RemoveObjectPreviewGraphics();

private:
    PkGeMatrix3d m_initialXformOfObject;
    TQuRef<TQuIDed> m_object;
    TQuRef<VOxDisplayList> m_objectDL;
    std::unique_ptr<QVx3dXfmTransientPreview> m_objectPreview; // while the user works
};
