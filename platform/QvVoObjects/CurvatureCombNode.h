// Shows curvature combs in the scene: below the node of a sketch that of one of its curves, and below that of a part
// those of the lines that an analysis lays along faces.
#pragma once

#include "QvVoObjects/ShownAnalysis.h"
#include "QvVoObjects/SketchNodeBase.h"
#include "ky/CurvatureComb.h"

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
    bool IsPreview() const { return m_isPreview; }
    double GetLongestTooth() const { return m_longestTooth; }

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

// The combs of an analysis, with the lines that have them.
class QVxATCurvatureNode : public QVxATCurvatureCombCurveDLNode
{
    TQU_META(QVxATCurvatureNode)

public:
    explicit QVxATCurvatureNode(const TQuRef<VOxAnalysisSetup>& setup)
        : QVxATCurvatureCombCurveDLNode(setup), m_setup(setup)
    {
    }

    void Update();

private:
    std::vector<VYxFACE> FindFaces() const;

    // Faces are equal after their body has changed, so what they belong to tells more.
    struct Shown
    {
        VOxCombStyle style{};
        std::vector<std::pair<std::shared_ptr<const VYxBodyData>, uint32_t>> faces{};

        bool operator==(const Shown&) const = default;
    };

    TQuRef<VOxAnalysisSetup> m_setup;
    Shown m_shown;
};
