// The graphics of a result: they stand before the model while the measure tool runs, and no document holds them.
#pragma once

#include "VO/SceneViewObserver.h"
#include "VOData/DisplayListNode.h"

#include <string>

class QVxMeasureDlgState;

class QVxMeasureDisplayListNode : public VOxDisplayListNode
{
    TQU_META(QVxMeasureDisplayListNode)

public:
    QVxMeasureDisplayListNode();

    void Clear() { ClearDisplayList(); }
    void AddDimension(const PkGePoint3d& first, const PkGePoint3d& second, const std::wstring& label);
};

// Draws them over the view in which the user measures.
class QVxMeasureRenderObserver : public VOxSceneViewObserver
{
public:
    explicit QVxMeasureRenderObserver(QVxMeasureDlgState& owner) : m_owner(owner) {}

    void SetSceneRoot(const TQuRef<VOxSceneNode>& root) { m_root = root; } // empty: there are none

    void OnRenderScene(VOxGraphicsContext& context) override;
    void OnViewDestroy() override;

private:
    QVxMeasureDlgState& m_owner;
    TQuRef<VOxSceneNode> m_root;
};
