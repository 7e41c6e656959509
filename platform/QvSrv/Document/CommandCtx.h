// An environment of a document in which something inside it is edited, such as a sketch.
#pragma once

#include "tqu/IDed.h"

class KYxPlanarSketch;

class QVxCommandCtx
{
public:
    bool IsActive() const { return m_isActive; }
    bool IsEditing() const { return m_isActive && m_edited; } // active, and the edited object is there

    void Activate(const TQuRef<TQuIDed>& edited);
    void Deactivate();

    TQuRef<TQuIDed> GetEditedObject() const { return m_edited; }
    TQuRef<KYxPlanarSketch> GetSketch() const;

private:
    bool m_isActive = false;
    TQuRef<TQuIDed> m_edited;
};
