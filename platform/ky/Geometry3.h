// The base of work planes, axes and points: points, lines and planes of a part that follow the geometry they are made
// from.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Feature.h"
#include "ky/WorkMethod.h"
#include "ky/WorkReference.h"

#include <string>
#include <vector>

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
        OfOrigin = 0x20000, // stays where it is, and can't be deleted
        FixedExtent = 0x400000,
        FixedDefinition = 0x2000000,
    };
    void MakeOrigin(const wchar_t* name, const PkGeEntity3d& geometry); // one of those that every part has
    bool IsBaseOrUCSGeometry() const { return HasState(Base); }
    bool IsDwgGeometry() const { return HasState(FromDrawing); }
    bool IsGrounded() const { return HasState(Grounded); }
    bool IsAdaptive() const { return HasState(Adaptive); }

    // False when the model lost what the feature is made from. It stays as it was at last.
    bool IsHealthy() const { return m_isHealthy; }

    virtual std::unique_ptr<PkGeEntity3d> GetGeometry() const = 0; // a plane, a line segment or a point

    // Whether it is shown as large as the part is. Otherwise the user has dragged it to its size.
    bool IsAutoResizable() const { return m_isAutoResizable; }
    void SetAutoResizable(bool isAutoResizable) { m_isAutoResizable = isAutoResizable; }

    std::vector<KYxFeatureDimInfo> GetDimensions() const override;
    JAxResult Compute() override;

protected:
    KYxGeometry3();

    virtual bool SetGeometry(const PkGeEntity3d& geometry) = 0; // whether it is another one than before

private:
    JAxResult SetParameter(const Definition& definition);
    std::unique_ptr<PkGeEntity3d> Solve() const; // null when something is lost

    TQuValue<KYxWorkMethod> m_method{this, {}, "method"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
    TQuValue<uint32_t> m_solution{this, 0, "solution"};
    TQuValue<TQuRef<KYxReal>> m_parameter{this, {}, "parameter"};
    TQuValue<bool> m_isHealthy{this, true, "isHealthy"};
    TQuValue<bool> m_isAutoResizable{this, true, "isAutoResizable"};
};
