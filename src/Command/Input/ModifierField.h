// A field in which the user edits one value of a modifier: what its events mean for the command.
#pragma once

#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/TriadTypes.h"

class QVxRealEditCtrlBase;
class QVxWAxTriadModifierImpl;

class QVxModifierField
{
public:
    QVxModifierField(WAxModifier* modifier, uint32_t dimension) : m_modifier(modifier), m_dimension(dimension) {}

    uint32_t GetDimension() const { return m_dimension; }
    WAxInteractor* GetInteractor() const { return m_modifier ? m_modifier->Interactor() : nullptr; } // may be null
    QVxWAxTriadModifierImpl* GetTriadView() const;                                                   // the same
    WAxTriadTypes::EHotZone GetHotZone() const;

    void Describe(QVxRealEditCtrlBase& edit) const; // which units and parameters the value may have

    // The user enters the value now: the triad shows its hot zone, and the command goes there. Nothing for a modifier
    // that is disabled, unless it stands in for another one.
    void Activate(bool keepFocus) const;
    void ActivateToPick() const;       // he picks it in the view, and nothing else until then
    void ReturnToPrimaryState() const; // he is done; while the triad is quasi-active, he may pick again

    void RemovePreview() const; // if it would be in the way of what is measured
    void MakePreview() const;
    void OnMeasuring(bool isStarted) const;

    // --- For other modules
    WAxModifier* GetModifier() const { return m_modifier; }

private:
    WAxModifier* m_modifier;
    uint32_t m_dimension;
};
