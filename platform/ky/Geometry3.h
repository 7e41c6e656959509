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

    // False when the model lost what the feature is made from. It stays as it was at last.
    bool IsHealthy() const { return m_isHealthy; }

    virtual std::unique_ptr<PkGeEntity3d> GetGeometry() const = 0; // a plane, a line segment or a point

    // Whether it is shown as large as the part is. Otherwise the user has dragged it to its size.
    bool IsAutoResizable() const { return m_isAutoResizable; }
    void SetAutoResizable(bool isAutoResizable) { m_isAutoResizable = isAutoResizable; }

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
