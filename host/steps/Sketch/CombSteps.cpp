// What is printed of curvature combs.
#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/ComponentNode.h"
#include "Steps.h"
#include "Text.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <ostream>

namespace {
// Writes a line for each visible curvature comb that it is led to. It keeps only a reference to
// the stream, which must outlive it.
class CombPrinter : public VOxVisitor
{
public:
    explicit CombPrinter(std::ostream& output) : m_output(output) {}

    // A hidden node is turned down with false before its comb is looked at; every other node
    // returns true, whether it printed something or not.
    bool Visit(VOxSceneNode& node) override
    {
        if (!node.IsVisible())
            return false;
        // A comb with a density of zero is passed over.
        if (const auto* comb = dynamic_cast<const QVxATCurvatureCombCurveDLNode*>(&node); comb && comb->GetDensity()) {
            constexpr double kMillimetres = 10;
            // A comb without geometry is printed as one of "a preview". The longest tooth is
            // converted from centimetres, so 0.25 is printed as 2.5 mm.
            const TQuRef<KYxNode>& object = comb->GetGeometry();
            m_output << "comb of " << (object ? ToUtf8(object->GetName()) : "a preview") << " density "
                     << comb->GetDensity() << " scale " << comb->GetScale() << " longest tooth "
                     << comb->GetLongestTooth() * kMillimetres << " mm\n";
        }
        return true;
    }

private:
    std::ostream& m_output;
};

// - `print combs`: the curvature combs that are seen, with the length of the longest tooth
const StepArea s_combSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("combs", [&](std::ostream& output) {
        const TQuRef<KYxComponent> component = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
        // A component without a node in the scene prints nothing.
        if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component)) {
            CombPrinter printer(output);
            node->Accept(printer);
        }
    });
});
} // namespace
