// What the active analysis of a part shows on the faces, as long as the user wants to see analyses. The node of the
// part keeps it, and the nodes of bodies colour their faces with it.
#pragma once

#include "QvVoObjects/Analysis/AnalysisColoring.h"
#include "ky/Analysis/AnalysisSetup.h"

#include <optional>

class KYxPart;
class KOxBODY;
class QIxBodyNode;

class QVxShownAnalysis
{
public:
    // All that the colours of a body depend on, besides the body itself.
    struct Settings
    {
        VOxAnalysisStyle style{}; // of no kind: the faces look as always
        bool isWholeBody = false;
        std::vector<KYxWorkReference> faces{};
        std::vector<uint32_t> features{};
        double start = 0, end = 0;  // angles, or curvatures
        PkGeVector3d pull{};        // flipped, if the user wants that
        bool isBesideModel = false; // it is for the bodies of collectors, whose faces are told by their ids alone

        bool operator==(const Settings&) const = default;

        static Settings Of(const KYxPart& part);
    };

    explicit QVxShownAnalysis(const Settings& settings);

    const Settings& GetSettings() const { return m_settings; }
    std::vector<VYxFACE> GetFaces(QIxBodyNode& body) const;       // that are analysed
    QVxAnalysisColoring::Coloring Color(QIxBodyNode& body) const; // null: nothing of it is analysed

    QVxAnalysisColoring::Coloring Color(const VYxBODY& ofCollector) const;
    // Of a freeform body, whose list keeps the meshes of its faces.
    QVxAnalysisColoring::Coloring Color(const KOxBODY& body, const VOxBodyDisplayList& list) const;

    // The angle or curvature that the colour stands for; nothing for stripes.
    std::optional<double> GetValue(const VYxFACE& face, const PkGePoint3d& point) const;

    static QVxAnalysisColoring::CurvatureValue GetCurvature(VOxCurvatureAnalysisStyle::EDisplayChannel channel);

private:
    QVxAnalysisColoring::Coloring Color(const VYxBODY& body, const std::vector<VYxFACE>& faces) const;

    Settings m_settings;
    std::optional<VOxValueScale> m_scale; // one for all bodies
};
