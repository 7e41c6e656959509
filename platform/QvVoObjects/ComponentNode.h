// Shows a part or an assembly in the scene, and follows it: after each transaction, undo and redo only what has changed
// is made anew. What shows an object is told by its kind (QVxObjectKind).
#pragma once

#include "QvVoObjects/Part/FeatureDimNode.h"
#include "QvVoObjects/Part/HiddenBodies.h"
#include "VOData/GroupNode.h"
#include "ky/Component/Component.h"
#include "ky/Component/DimensionSettings.h"
#include "tqu/TxnMgr.h"

#include <set>
#include <unordered_map>
#include <unordered_set>

class QVxComponentNode : public VOxGroupNode, private TQuObjectObserver, private TQuTxnObserver
{
    TQU_META(QVxComponentNode)

public:
    // The component has one node, below however many groups it stands. It is made when it is first asked for.
    static TQuRef<QVxComponentNode> GetNodeOf(const TQuRef<KYxComponent>& component);
    // The part of the path that leads to the component, whatever the rest leads to.
    static VOxScenePath GetPathToComponent(VOxScenePath path);

    // Assemblies hide kinds of objects in their components too. The path leads to such an object, or to what is above
    // it.
    static bool IsHiddenByAssembly(const VOxScenePath& path, uint32_t switches);
    static bool IsHiddenByAssembly(const VOxScenePath& path, const TQuRef<KYxNode>& object);

    // In an assembly, unless that component is edited in place: analyses and used sketches are for who works on it.
    static bool IsBesideWork(const VOxScenePath& path);

    TQuRef<KYxComponent> GetComponent() const { return m_component; }
    void Update(); // brings the scene up to date with what has changed in the component since the last time

    // Shows the dimensions of these features, and no others.
    void ShowDimensions(const std::vector<TQuRef<KYxFeature>>& features);
    TQuRef<QVxFeatureDimNode> GetFeatureDimNode() const { return m_dimensions; } // empty until any were shown

    // A node of a command, such as a preview, shows no object of the model.
    bool ShowsObject(const TQuRef<VOxSceneNode>& child) const { return m_objectNodes.contains(child); }
    // In a scene with cached graphics only what these leave out is seen and picked here.
    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;

protected:
    explicit QVxComponentNode(const TQuRef<KYxComponent>& component);

    virtual void OnUpdated() {} // something has changed, and the nodes of all objects show it
    void OnEntriesReplaced(const TQuMember& vector, size_t index, size_t removed, size_t added) override;

private:
    using Object = TQuRef<KYxNode>;

    struct Known
    {
        TQuRef<VOxSceneNode> node;   // that shows the object; an undo may take it away and bring it back
        std::vector<Object> shownBy; // in the pictures of these
    };

    // How the document writes lengths and angles, and whether sketches show theirs.
    struct ValueStyle
    {
        KYxUnitSystem units;
        KYxUnitDisplaySettings precision;
        KYxDimensionSettings::EDisplay display = KYxDimensionSettings::Value;
        KYxStandardTolerances tolerances;
        bool hidesSketchDimensions = false;

        bool operator==(const ValueStyle&) const = default;
    };

    bool OnEvent(TQuEvent& event) override;
    void OnPostCommit(const TQuTxn&) override { Update(); }
    void OnPostAbort(uint32_t) override { Update(); }
    void OnPostUndo(const TQuTxn&) override { Update(); }
    void OnPostRedo(const TQuTxn&) override { Update(); }

    ValueStyle GetValueStyle() const;
    bool FollowSettings(); // of the document; false: they are the same
    static bool IsThere(const KYxNode& object);
    bool IsSeen(const KYxNode& object) const;
    void Update(const Object& object);
    void ForgetLost();
    const std::vector<TQuRef<VOxSceneNode>>& GetUncached(); // also what leads to such nodes of other components

    TQuRef<KYxComponent> m_component;
    std::set<Object> m_changed; // in the order of their age
    std::unordered_map<Object, Known> m_known;
    size_t m_sizeToClean = 64;
    std::set<Object> m_followers; // of the model as a whole
    uint32_t m_hiddenKinds = 0;
    ValueStyle m_valueStyle;
    QVxHiddenBodies m_hiddenBodies;
    uint64_t m_seenRepresentations = 0; // so many changes of them
    uint64_t m_seenStyles = 0;          // the same
    TQuRef<QVxFeatureDimNode> m_dimensions;

    std::unordered_set<TQuRef<VOxSceneNode>> m_objectNodes;

    static uint64_t s_changeCount; // of what stands below any component
    std::vector<TQuRef<VOxSceneNode>> m_uncached;
    uint64_t m_uncachedSince = 0; // so many changes
};
