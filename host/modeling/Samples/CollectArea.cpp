// Bodies that belong to no model. The text command Collect shows some, and opens the environment in which they are
// edited. Developers find them in the body browser.
#include "JAxShared/TextCommand.h"
#include "QvSrv/Collector/ExplicitEnvr.h"
#include "QvSrv/Debug/DebugBodyUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// The environment for one document. It registers itself in the document's database under the
// interface's identifier, which is how the text command finds it without knowing the object.
class CollectEnvironment : public QOxExplicitEnvr, public TQuInterface
{
public:
    explicit CollectEnvironment(ZOxSceneDoc& document)
        : TQuInterface(document.GetTQuDb(), JAxGuidForQOxExplicitEnvr), m_document(document)
    {
    }
    bool IsActive() const override { return m_isActive; }
    // Gives null when the document has no part node, so callers must test the result.
    TQuRef<YOxInstanceNode> GetInstanceNode() const override
    {
        const TQuRef<QIxPartNode> part = GetPartNode();
        return part ? part->GetEEInstanceNode() : nullptr;
    }

    // Shows the bodies through a new collector under the part's instance node. Without a part node
    // it returns false before anything is changed, and the environment does not become active.
    bool Open(const std::vector<VYxBODY>& bodies)
    {
        const TQuRef<QIxPartNode> part = GetPartNode();
        if (!part)
            return false;
        const TQuRef<QUxCollector> collector = QUxCollector::Create(part->GetPart());
        part->GetEEInstanceNode()->Show(collector);
        for (const VYxBODY& body : bodies)
            collector->Add(body);
        // Set after the bodies are in, so that IsActive does not report an environment still being
        // filled.
        m_isActive = true;
        return true;
    }

private:
    // Looked up at each call instead of being kept, so no stale node is held. A component that is
    // not a part gives null.
    TQuRef<QIxPartNode> GetPartNode() const
    {
        return TQuRefCast<QIxPartNode>(QVxComponentNode::GetNodeOf(KYxComponent::Of(m_document.GetTQuDb())));
    }

    ZOxSceneDoc& m_document;
    bool m_isActive = false;
};

// This static object hands over the function that makes an environment for a given document.
const ZOxDocumentPart s_environment([](ZOxSceneDoc& document) {
    return std::make_unique<CollectEnvironment>(document);
});

// Holds what the body browser lists. There is one such object for the program, not one for each
// document.
class CollectedBodies : public QOxDebugBodyUtil, public TQuStaticInterface
{
public:
    CollectedBodies() : TQuStaticInterface(JAxGuidForQOxDebugBodyUtil) {}
    std::vector<QVxCollectedBody> GetCollectedBodies() const override { return bodies; }

    std::vector<QVxCollectedBody> bodies;
} s_collected;

class CollectTextCommand : public JAxTextCommand
{
public:
    CollectTextCommand()
        : JAxTextCommand(L"Collect",
                         L"Shows a box and a cylinder that belong to no model, and lets them be analysed.\r\n"
                         L"Usage: Collect")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        // Without a document this stays null and ends in the same message as a missing
        // environment.
        auto* environment =
            document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxExplicitEnvr>(JAxGuidForQOxExplicitEnvr)
                     : nullptr;
        // The boxes share a base of 4 by 3 and differ in height, 1 and 2. The low one is not
        // shown; it serves as the source from which the other is said to have grown.
        const VYxBODY low = vyx::create_box({0, 0, 0}, {4, 3, 1}), box = vyx::create_box({0, 0, 0}, {4, 3, 2}),
                      cylinder = vyx::create_cylinder({8, 1, 0}, {0, 0, 1}, 1, 2);
        // The static cast holds as long as CollectEnvironment is what is registered under this
        // identifier.
        if (!environment || !static_cast<CollectEnvironment*>(environment)->Open({box, cylinder}))
            return L"No part is open.";
        // Replaces the list of an earlier run. It is reached only after Open has succeeded, so a
        // failed command leaves the former list.
        s_collected.bodies = {{.body = box, .name = L"Grown", .sources = {{box, low}}}, {.body = cylinder}};
        // Beside the pair of whole bodies, one face of the grown box is traced back to a face of
        // the low one.
        s_collected.bodies.front().sources[vyx::get_all_faces(box).back()] = vyx::get_all_faces(low).front();
        document->UpdateAllViews();
        return {};
    }
} s_collectTextCommand;

} // namespace
