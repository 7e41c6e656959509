// The base of work planes, axes and points, which follow the geometry they are made from, and of the points and curves
// that are drawn in space sketches. A work feature is a step of the history; what is drawn belongs to its sketch's
// step.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Part/Feature.h"
#include "ky/Sketch/GeometryCopies.h"
#include "ky/WorkFeature/WorkMethod.h"
#include "ky/WorkFeature/WorkReference.h"

#include <string>
#include <vector>

class KYxSketch3d;

namespace kyx {
class SketchSystem;
template <class Sketch, class Dimension> class SketchBase;
} // namespace kyx

class KYxGeometry3 : public KYxFeature
{
    TQU_META(KYxGeometry3)

public:
    struct Definition
    {
        KYxWorkMethod method{};
        std::vector<KYxWorkReference> references{};
        std::wstring value{};  // the distance or angle as typed, of methods that need one
        uint32_t solution = 0; // which of those that the method gives
    };

    // Adds a plane, axis or point to the part, whichever the method makes.
    static JAxResult Create(const TQuRef<KYxPart>& part, const Definition& definition,
                            TQuRef<KYxGeometry3>* created = nullptr);
    // Makes it in another way. It keeps its place in the history, and can use only what comes before.
    JAxResult Redefine(const Definition& definition);
    // What is made from it stays as it was at last.
    static JAxResult Delete(const TQuRef<KYxGeometry3>& feature);

    KYxWorkMethod GetMethod() const { return m_method; }
    const std::vector<KYxWorkReference>& GetReferences() const { return m_references; }
    uint32_t GetSolution() const { return m_solution; }
    TQuRef<KYxReal> GetParameter() const { return m_parameter; } // the distance or angle; empty without one

    // Where the feature comes from, and what can't be done with it. Files hold the bits.
    enum EModelState : uint32_t
    {
        Base = 0x1, // of the origin, or of a coordinate system
        FromDrawing = 0x2,
        Derived = 0x4,   // follows the feature of another part
        Grounded = 0x8,  // stays where it is
        Adaptive = 0x10, // follows what is assembled to it
        OfPrinter = 0x20,
        OfClient = 0x40, // made by an application that keeps it to itself
        FixedValue = 0x800,
        OfObject = 0x1000,  // made for another object
        OfOrigin = 0x20000, // of a part or a coordinate system: can't be moved or deleted by itself
        Placed = 0x100000,  // at coordinates, and made from nothing
        FixedExtent = 0x400000,
        FixedDefinition = 0x2000000,
    };
    // One of those that every part has, or every coordinate system.
    void MakeOrigin(const std::wstring& name, const PkGeEntity3d& geometry);
    bool IsBaseOrUCSGeometry() const { return HasState(Base); }
    bool IsDwgGeometry() const { return HasState(FromDrawing); }
    bool IsGrounded() const { return HasState(Grounded); }
    bool IsAdaptive() const { return HasState(Adaptive); }

    // False when the model lost what the feature is made from. It stays as it was at last.
    bool IsHealthy() const { return m_isHealthy; }

    virtual std::unique_ptr<PkGeEntity3d> GetGeometry() const = 0; // a plane, a curve or a point

    // --- What is drawn in a space sketch
    enum EGeomFlag : uint32_t // files hold the bits
    {
        Projected = 0x40, // follows other geometry; the sketch can't move it
        Kept = 0x800,     // the user can't delete it
        Construction = 0x4000000,
        ShowsComb = 0x10000000, // see KYxCurvatureComb
    };
    TQuRef<KYxSketch3d> GetSketch3d() const; // empty for a work feature
    bool IsSketched() const { return bool(m_sketch); }
    bool IsGeomFlagOn(uint32_t anyOf) const { return m_flags & anyOf; }
    void SetGeomFlag(uint32_t flags, bool on) { m_flags = on ? m_flags | flags : m_flags & ~flags; }
    bool IsNonUserDeletable() const { return HasState(OfOrigin | OfObject); }
    virtual std::vector<TQuRef<KYxGeometry3>> GetOwned() const { return {}; } // what goes with it
    virtual TQuRef<KYxGeometry3> GetOwner() const { return {}; }              // of a handle: the curve that it bends

    // Draws it again. What it is drawn through, and its owner, have their copies already.
    using Copies = kyx::GeometryCopies<KYxSketch3d, KYxGeometry3, PkGeVector3d>;
    virtual TQuRef<KYxGeometry3> DrawCopy(const Copies&) const { return {}; }
    static constexpr uint32_t kCopiedFlags[] = {Construction};

    // The solver's side: the equations that hold whatever the sketch says, and what came out.
    virtual void AddTo(kyx::SketchSystem&) const {}
    virtual void TakeFrom(kyx::SketchSystem&) {}

    uint32_t GetChronoId() const override; // of its sketch or coordinate system, if it has one

    // Whether it is shown as large as the part is. Otherwise the user has dragged it to its size.
    bool IsAutoResizable() const { return m_isAutoResizable; }
    void SetAutoResizable(bool isAutoResizable) { m_isAutoResizable = isAutoResizable; }

    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override;
    void FollowHistory() override;
    void ChangeReferences(const std::function<void(KYxWorkReference&)>& change) override;
    std::vector<KYxFeatureDimInfo> GetDimensions() const override;
    JAxResult Compute() override;
    JAxResult CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const override; // of a work feature

protected:
    KYxGeometry3();

    // Of a work feature: whether it is another one than before.
    virtual bool SetGeometry(const PkGeEntity3d& /*geometry*/) { return false; }
    void OnDependencyChanged() override;

private:
    template <class Sketch, class Dimension> friend class kyx::SketchBase;
    friend class KYxUCS;

    JAxResult SetParameter(const Definition& definition);
    std::unique_ptr<PkGeEntity3d> Solve(); // null when something is lost

    TQuValue<KYxWorkMethod> m_method{this, {}, "method"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
    TQuValue<uint32_t> m_solution{this, 0, "solution"};
    TQuValue<TQuRef<KYxReal>> m_parameter{this, {}, "parameter"};
    TQuValue<bool> m_isHealthy{this, true, "isHealthy"};
    TQuValue<bool> m_isAutoResizable{this, true, "isAutoResizable"};
    TQuValue<TQuRef<KYxFeature>> m_sketch{this, {}, "sketch"};
    TQuValue<uint32_t> m_flags{this, 0, "flags"};
};
