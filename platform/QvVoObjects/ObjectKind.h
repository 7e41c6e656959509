// How the user meets the objects of a model. For each class one record tells what shows its objects in the scene, where
// the model browser has them, and what a click there selects. It stands in a file of its own beside the class, and
// nobody else needs to know that class.
#pragma once

#include "KU/Selection.h"
#include "VOData/ScenePath.h"
#include "WyKernel/Node.h"
#include "ky/Component/Component.h"

class QVxNodeEntry;
class QVxNodeFolderEntry;

// What a record leaves out is as in that of the base class.
struct QVxObjectKind
{
    using Object = TQuRef<KYxNode>;

    // Whether the object is there for the user: null when it always is.
    bool (*isThere)(const KYxNode& object) = nullptr;

    // --- In the scene
    // Without such a node the object isn't seen. It gets its place below that of the component.
    TQuRef<VOxSceneNode> (*newSceneNode)(TQuSegment& segment, const Object& object) = nullptr;
    void (*updateSceneNode)(VOxSceneNode& node) = nullptr; // the object has changed
    // What the picture shows beside the object itself, such as texts and parameters: it changes with them.
    std::vector<Object> (*getShown)(const KYxNode& object) = nullptr;
    // The switches with which the user hides all objects of this kind: see KYxAuxiliaryKind.
    uint32_t (*getSwitches)(const KYxNode& object) = nullptr;
    bool showsValues = false;  // it also changes when the document writes lengths and angles in another way
    bool followsModel = false; // it is updated after each change of the model, once everything else is up to date
    // Below the nodes of other objects, which also say whether it is seen, and below their entries in the browser.
    bool isShownByOthers = false;

    // --- In the model browser
    // Steps of the history stand where they are in it. Of other objects the browser lists these: behind the history, or
    // in a folder that is there as long as it holds something. Kinds with a lower rank come first.
    std::vector<Object> (*list)(const KYxComponent& component) = nullptr;
    TQuRef<QVxNodeFolderEntry> (*newFolder)(TQuSegment& segment, const TQuRef<KYxComponent>& component) = nullptr;
    int rank = 0;
    TQuRef<QVxNodeEntry> (*newEntry)(TQuSegment& segment, const Object& object) = nullptr; // null: a plain one
    std::wstring (*getLabel)(const KYxNode& object) = nullptr;                             // null: the name
    uint32_t icon = 0;                                                                     // 0: no picture
    uint32_t filter = 0; // of the browser, which leaves such objects out; see QExEntry::GetFilter

    // What a click on the entry selects, as a pick in the scene would give it; null: nothing. The path leads to the
    // node of the component. Helpers of entry classes come before this (QVxBrowserHelper).
    SmartPtr<ZOxSelection> (*select)(const Object& object, VOxScenePath component) = nullptr;
};

class QVxObjectKinds
{
public:
    // What the nearest record says that says anything of it, or nothing.
    template <class Answer> static Answer Get(const KYxNode& object, Answer QVxObjectKind::* field)
    {
        for (const TQuMetaType* type = object.GetMeta(); type; type = type->GetBase())
            if (const QVxObjectKind* kind = Find(type); kind && kind->*field)
                return kind->*field;
        return {};
    }
    static std::vector<const QVxObjectKind*> GetListed(); // outside the history, in their order

private:
    friend class QVxObjectKindRecord;

    static const QVxObjectKind* Find(const TQuMetaType* type);
};

// Registers the record as long as it exists. Write it as
//     const QVxKindOf<KYxMeshFeature> s_meshes({.newSceneNode = …, .select = …});
class QVxObjectKindRecord
{
public:
    QVxObjectKindRecord(const TQuMetaType* type, const QVxObjectKind& kind);
    QVxObjectKindRecord(const QVxObjectKindRecord&) = delete;
    QVxObjectKindRecord& operator=(const QVxObjectKindRecord&) = delete;
    ~QVxObjectKindRecord();

private:
    const TQuMetaType* m_type;
    const QVxObjectKind m_kind;
};

template <class Class> class QVxKindOf : public QVxObjectKindRecord
{
public:
    explicit QVxKindOf(const QVxObjectKind& kind) : QVxObjectKindRecord(Class::_GetMeta(), kind) {}
};

// --- For records whose scene nodes are made of the object alone, and have an Update
template <class Node, class Class>
TQuRef<VOxSceneNode> QVxNewSceneNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    return TQuNew<Node>(segment, TQuRefCast<Class>(object));
}

template <class Class> std::vector<TQuRef<KYxNode>> QVxListFollowers(const KYxComponent& component)
{
    const std::vector<TQuRef<Class>> followers = component.GetFollowers<Class>();
    return {followers.begin(), followers.end()};
}

template <class Node> void QVxUpdateSceneNode(VOxSceneNode& node)
{
    static_cast<Node&>(node).Update();
}
