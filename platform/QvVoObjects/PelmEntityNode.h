// Shows a drawing of the other program, entity by entity.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "ky/Sketch/KdrUnderlayGenerator.h"

class VOxFrustumContext;

// What is shown of one entity, or (with entities below it) of a block reference.
class QVxKdrDisplayList : public VOxDisplayList
{
    TQU_META(QVxKdrDisplayList)

public:
    static constexpr uint32_t kBlockReference = 7; // in place of an entity's kind

    QVxKdrDisplayList(uint32_t kind, uint32_t number) : m_kind(kind), m_number(number) {}

    uint32_t GetKind() const { return m_kind; }
    bool IsBlockReference() const { return m_kind == kBlockReference; }
    uint32_t GetNumber() const { return m_number; } // among the drawing's entities, from 1 on

    // The crop has taken a part of it away.
    bool IsClipped() const { return m_isClipped; }
    void SetClipped() { m_isClipped = true; }

    // An item that the crop has shortened.
    bool IsCut(const VOxDisplayListItem& item) const { return std::ranges::find(m_cut, &item) != m_cut.end(); }
    void AddCut(const TQuRef<VOxDisplayListItem>& item);

private:
    uint32_t m_kind;
    uint32_t m_number;
    bool m_isClipped = false;
    std::vector<const VOxDisplayListItem*> m_cut; // they live as long as the list
};

class QVxPelmEntityNode : public VOxDisplayListNode
{
    TQU_META(QVxPelmEntityNode)

public:
    // Says how drawings are picked.
    class Extra : public VOxNodeExtension
    {
    public:
        Extra() : VOxNodeExtension(QVxPelmEntityNode::_GetMeta()) {}
    };

    enum EPelmNodeType : uint32_t
    {
        OfDrawing = 1, // what a drawing document shows
        Underlay = 2,
    };

    explicit QVxPelmEntityNode(EPelmNodeType type, const TQuRef<KYxKdrUnderlayGenerator>& generator = {});

    EPelmNodeType GetPelmNodeType() const { return m_type; }
    const TQuRef<KYxKdrUnderlayGenerator>& GetGenerator() const { return m_generator; }

    void Update(); // shows the underlay as it is now

private:
    void Add(const KYxKdrEntity& entity, VOxDisplayList& parent, uint32_t number, const VOxFrustumContext& crop);

    EPelmNodeType m_type;
    TQuRef<KYxKdrUnderlayGenerator> m_generator;
    std::vector<KYxKdrEntity> m_shown;
    std::optional<std::pair<PkGePoint3d, PkGePoint3d>> m_shownCrop;
};
