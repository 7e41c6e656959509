// A block: geometry that is drawn once, in a sketch of its own, and shown wherever other sketches insert it.
#pragma once

#include "Windows/Guid.h"
#include "ky/Sketch/SketchOccGeom.h"

class KYxSketchRigidSetDefsFolder;

class KYxSketchRigidSetDef : public KYxPlanarSketch
{
    TQU_META(KYxSketchRigidSetDef)

public:
    KYxSketchRigidSetDef();

    // Nothing is drawn in it yet but the point at which it is inserted, its origin.
    static TQuRef<KYxSketchRigidSetDef> Create(const TQuRef<KYxPlanarSketch>& sketch, const std::wstring& name);

    // Refused while another sketch shows one of them.
    static JAxResult DeleteBlocks(const std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks);

    TQuRef<KYxSketchRigidSetDefsFolder> GetFolder() const;
    TQuRef<KYxPoint2> GetInsertPoint() const { return m_insertPoint; }
    bool CanDelete(const TQuRef<KYxNode>& object) const override
    {
        return object != m_insertPoint.Get() && KYxPlanarSketch::CanDelete(object);
    }
    bool Contains(const KYxSketchRigidSetDef& other) const; // it is the other, or shows it, maybe through others

    // The same in every model into which the block was copied.
    const JAxGUID& GetGuid() const { return m_guid; }
    void SetGuid(const JAxGUID& guid) { m_guid = guid; }

private:
    TQuValue<JAxGUID> m_guid{this, {}, "guid"};
    TQuValue<TQuRef<KYxNode>> m_folder{this, {}, "folder"};
    TQuValue<TQuRef<KYxPoint2>> m_insertPoint{this, {}, "insertPoint"};
};

// The blocks that were defined in one sketch.
class KYxSketchRigidSetDefsFolder : public KYxNode
{
    TQU_META(KYxSketchRigidSetDefsFolder)

public:
    KYxSketchRigidSetDefsFolder();

    static TQuRef<KYxSketchRigidSetDefsFolder> Of(const KYxPlanarSketch& sketch); // empty before its first block

    TQuRef<KYxPlanarSketch> GetPlanarSketch() const;
    std::vector<TQuRef<KYxSketchRigidSetDef>> GetDefinitions() const;

private:
    friend class KYxSketchRigidSetDef;

    TQuVector<TQuRef<KYxSketchRigidSetDef>> m_definitions{this, "definitions"};
};
