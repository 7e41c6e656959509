// The graphics of a result: they stand before the model while the measure tool runs, and no document holds them.
//
// A label stands on the line that it belongs to. Arrowheads and labels keep their size on the screen.
#pragma once

#include "JOData/Color.h"
#include "VO/SceneViewObserver.h"
#include "VOData/DisplayListNode.h"

#include <optional>
#include <string>

class PkGeCurve3d;
class QVxGeometry;
class QVxMeasureDlgState;

class QVxMeasureDisplayListNode : public VOxDisplayListNode
{
    TQU_META(QVxMeasureDisplayListNode)

public:
    QVxMeasureDisplayListNode();

    void Clear() { ClearDisplayList(); }

    // In the colour of measuring unless another one is given.
    void AddDimension(const PkGePoint3d& first, const PkGePoint3d& second, const std::wstring& label,
                      const std::optional<JOxColor>& color = {});
    // Nothing when the points lie in one line with the vertex.
    void AddAngleFromPoints(const PkGePoint3d& vertex, const PkGePoint3d& first, const PkGePoint3d& second,
                            const std::wstring& label);

    // --- What a pick tells of itself
    void AddAngle(const QVxGeometry& pick, const std::wstring& label); // of an arc or a circle
    void AddCurveLength(const QVxGeometry& pick, const std::wstring& label);
    void AddArc(const QVxGeometry& pick, const std::wstring& label);    // how far it goes round
    void AddCircle(const QVxGeometry& pick, const std::wstring& label); // points to where it was picked

    // --- For other modules
    void AddArrow(const PkGePoint3d& tip, const PkGeVector3d& direction);
    void AddText(const PkGePoint3d& anchor, const std::wstring& text);
};

// The direction from a point of the curve into its bend; any direction across a straight one.
PkGeVector3d QVxMeasureCurveNormal(const PkGeCurve3d& curve, const PkGePoint3d& point);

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
