// Masses, volumes and what goes with them as texts, and the texts of a model that show them.
#pragma once

#include "WyKernel/UnitContext.h"
#include "ky/Component/MassProperties.h"

// In the units of a document.
class KYxMassPropTexts
{
public:
    // The decimals that somebody has chosen are all written. −1: lengths have those of the document, and all others the
    // digits that they need.
    explicit KYxMassPropTexts(const TQuRef<KYxUnitManager>& units, int precision = -1);

    std::wstring Length(double centimetres) const;
    std::wstring Area(double squareCentimetres) const { return TellPower(squareCentimetres, 2); }
    std::wstring Volume(double cubicCentimetres) const { return TellPower(cubicCentimetres, 3); }
    std::wstring Mass(double grams) const { return TellMass(grams, m_context.System().Mass(), 0); }
    std::wstring Moment(double value) const { return TellMass(value, m_context.System().Mass(), 2); } // g cm²
    std::wstring Density(double value) const;                                                         // g/cm³

private:
    std::wstring Tell(double value, const KYxUnitComplex& unit) const;
    std::wstring TellPower(double value, int powerOfLength) const;
    std::wstring TellMass(double value, KYxUnitComplex unit, int powerOfLength) const;

    KYxUnitContext m_context;
    int m_precision;
};

struct KYxEmbeddedParameter;
struct KYxFormattedText;
struct QVxTextParameter;

namespace kyx {
// A component's parameter that a text of the model shows; empty when it isn't there, or not loaded.
TQuRef<KYxScalar> FindShownParameter(const KYxComponent& component, const KYxEmbeddedParameter& parameter);
bool IsOfModel(const QVxTextParameter& parameter); // a property that follows the model's shape or rules
// The component whose property a text of this one shows; empty when it isn't there, or not loaded.
TQuRef<KYxComponent> FindShown(const QVxTextParameter& parameter, const KYxComponent& component);
// It was deleted, or is in another subassembly than the one that stands there: not only its file is missing.
bool HasLostShown(const QVxTextParameter& parameter, const KYxComponent& component);
// What a text shows of the model, as it is now; empty when it is no such property, or parts of the model aren't loaded.
std::wstring GetPhysicalProperty(const KYxComponent& component, const QVxTextParameter& parameter);
// Brings the parameters of components up to date in the text. True: it has changed.
bool UpdateShownParameters(KYxFormattedText& text, const KYxComponent& component);
// The same, also with what it shows of the model.
bool UpdateMassText(KYxFormattedText& text, const KYxComponent& component);
// Brings the texts of the model up to date. True: one has changed.
bool UpdateMassTexts(const KYxComponent& component);
} // namespace kyx
