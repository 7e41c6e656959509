// The scene node that shows a triad.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ZOUI/TriadTypes.h"

class QVxTriadModifierImpl;
class QVxTriadSelection;

// Its matrix is the triad's pending transform. The display list holds one list with the number 0, and in it a list for
// each part with the bit of its hot zone as number.
class QVxTriadNode : public VOxDisplayListNode
{
    TQU_META(QVxTriadNode)

public:
    using EHotZone = WAxTriadTypes::EHotZone;

    explicit QVxTriadNode(QVxTriadModifierImpl* triad);

    QVxTriadModifierImpl* TriadModifierImpl() const { return m_triad; }
    EHotZone HotZone() const { return m_zone; } // that is drawn as the active one
    bool IsSelectable(EHotZone zone) const;
    bool IsDragging() const { return m_isDragging; }

    // Builds the list anew when the triad looks different, not for moving it.
    void UpdateDisplayList(const PkGeMatrix3d& matrix, uint32_t associated, EHotZone zone);
    void UpdateDisplayList();

    // During a drag a copy is shown in its place.
    void StartDrag();
    void EndDrag();

    // What a tick of a ruler stands for; false for everything else.
    bool GetItemValue(const TQuRef<VOxDisplayListItem>& item, double& value) const;

private:
    QVxTriadModifierImpl* m_triad; // owns the node
    uint32_t m_associated;
    EHotZone m_zone = WAxTriadTypes::None;
    bool m_isDragging = false;
};
