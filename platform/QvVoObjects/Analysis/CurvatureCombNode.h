// Shows curvature combs in the scene: below the node of a sketch that of one of its curves, and below that of a part
// those of the lines that an analysis lays along faces.
#pragma once

#include "QvVoObjects/Analysis/ShownAnalysis.h"
#include "QvVoObjects/Sketch/SketchNodeBase.h"
#include "ky/Sketch/CurvatureComb.h"

class QIxPartNode;

namespace QVxCurveDLUtil {
// Adds the comb of a curve with ends; teeth point away from the centre of the bend. Answers the longest one.
double AddCurvatureComb(VOxDisplayList& list, const PkGeCurve3d& curve, const KYxCombValues& values);
} // namespace QVxCurveDLUtil

class QVxATCurvatureCombCurveDLNode : public VOxDisplayListNode
{
    TQU_META(QVxATCurvatureCombCurveDLNode)

public:
    // Without an object it is only a preview.
    explicit QVxATCurvatureCombCurveDLNode(const TQuRef<KYxNode>& object = {});

    int32_t GetDensity() const { return m_values.density; }
    float GetScale() const { return m_values.scale; }
    const TQuRef<KYxNode>& GetGeometry() const { return m_object; }
    double GetLongestTooth() const { return m_longestTooth; }
    bool IsHiddenBelow(const VOxScenePath& above) const override;

    // Of a sketch's curve, in the coordinates of the sketch's node.
    void Show(const KYxNode& curve, const KYxCombValues& values, const VOxSceneNode& sketch);

    // Brings the combs below the node of a sketch up to date, without previews.
    static void UpdateThoseOf(QVxSketchNodeBase& node, const KYxFeature& sketch);

protected:
    void Clear(const KYxCombValues& values);
    void Add(const PkGeCurve3d& curve);

private:
    TQuRef<KYxNode> m_object;
    bool m_isPreview; // the object of another one may be gone
    KYxCombValues m_values{0, 0};
    double m_longestTooth = 0;
};

// Combs along lines that lie on faces, and along edges.
class QVxATCombLinesNode : public QVxATCurvatureCombCurveDLNode
{
    TQU_META(QVxATCombLinesNode)

protected:
    using QVxATCurvatureCombCurveDLNode::QVxATCurvatureCombCurveDLNode;

    void ShowOn(const std::vector<VYxENTITY>& entities, const VOxCombStyle& style);

private:
    // Faces are equal after their body has changed, so what they belong to tells more.
    struct Shown
    {
        VOxCombStyle style{};
        std::vector<std::tuple<std::shared_ptr<const VYxBodyData>, VYxENTITY::Kind, uint32_t>> pieces{};

        bool operator==(const Shown&) const = default;
    };

    Shown m_shown;
};

// Those of a stored analysis.
class QVxATCurvatureNode : public QVxATCombLinesNode
{
    TQU_META(QVxATCurvatureNode)

public:
    explicit QVxATCurvatureNode(const TQuRef<VOxAnalysisSetup>& setup) : QVxATCombLinesNode(setup), m_setup(setup) {}

    void Update();

private:
    TQuRef<VOxAnalysisSetup> m_setup;
};

// Those of an analysis that no document holds. The node is below that of the part, and follows it.
class QVxATTransientCurvatureNode : public QVxATCombLinesNode
{
    TQU_META(QVxATTransientCurvatureNode)

public:
    explicit QVxATTransientCurvatureNode(const QVxShownAnalysis::Settings& settings) : m_analysis(settings) {}

    static void Show(QIxPartNode& part, const QVxShownAnalysis::Settings& settings); // instead of the last one
    static void Remove(QIxPartNode& part);

    BBox BoundingBox(VOxSceneContext* context) override;
    void Render(VOxRenderContext* context) override;

private:
    void Update();

    QVxShownAnalysis m_analysis;
    TQuRef<QIxPartNode> m_part;
};
