// What a command has gathered for a coordinate system: points of the model that it refers to, and how far it lies and
// how much it is turned from them.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Unit.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/UCS.h"

// A point of the model, as it was picked: a work point or a sketched one, or a vertex or an edge of a body. Of a round
// edge its centre is meant, of others their middle.
struct QVxCGUCSReference
{
    TQuRef<KYxNode> node{};
    VYxENTITY entity{};
    TQuRef<KYxBody> body{}; // that has the entity

    bool IsPresent() const { return node || entity; }
    std::optional<PkGePoint3d> GetPoint() const; // in the coordinates of the part; none when it is gone
    bool operator==(const QVxCGUCSReference&) const = default;

    // A coordinate system that is edited sees the part as it was when the history came to it.
    bool IsLost(const KYxUCS* edited) const; // it was picked, and isn't in the model any more
    static QVxCGUCSReference From(const KYxWorkReference& reference, const KYxUCS& edited);
    KYxWorkReference ToWorkReference() const;
};

// A copy is a state to which the command can return.
class QVxCGUCSRequestData
{
public:
    using EReference = KYxUCSOffsetPlacement::EReference;
    using EValue = KYxUCSOffsetPlacement::EValue;

    // Texts may name the parameters of the fragment, and numbers are in its units.
    void Init(const TQuRef<KYxFragment>& fragment);

    const TQuRef<KYxUCS>& GetUCS() const { return m_system; } // that is edited; empty for a new one
    void SetUCS(const TQuRef<KYxUCS>& system) { m_system = system; }

    const QVxCGUCSReference& GetReference(EReference which) const { return m_references[which]; }
    void SetReference(EReference which, const QVxCGUCSReference& reference) { m_references[which] = reference; }
    void ClearReferences() { m_references = {}; }

    // The texts count, and the numbers are what they come to: centimetres and radians. A number that is set comes back
    // exactly as it was.
    const std::wstring& GetText(EValue which) const { return m_values[which].text; }
    void SetText(EValue which, const std::wstring& text) { m_values[which] = {text, std::nullopt}; }
    double GetDb(EValue which) const; // 0 when the text is no such value
    void SetDb(EValue which, double value);

    KYxUCSOffsetPlacement::Points GetPoints() const;
    PkGeMatrix3d GetTransform() const; // where the coordinate system would lie
    KYxUCS::Definition GetDefinition() const;
    void Read(const KYxUCS& system); // one that has lost a reference is where it stands, without any
    bool HasChanged() const { return GetDefinition() != m_read; } // since then, or a reference is lost for good

private:
    struct Value
    {
        std::wstring text;
        std::optional<double> number; // that was set
    };
    const KYxUnitComplex& GetUnit(EValue which) const { return which < EValue::AngleX ? m_length : m_angle; }

    TQuRef<KYxFragment> m_fragment;
    KYxUnitComplex m_length, m_angle;
    TQuRef<KYxUCS> m_system;
    std::array<QVxCGUCSReference, EReference::ReferenceCount> m_references;
    std::array<Value, EValue::ValueCount> m_values;
    KYxUCS::Definition m_read;
};
