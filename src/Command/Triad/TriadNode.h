// The scene node that shows a triad.
#pragma once

#include "Command/Triad/TriadDisplayList.h"
#include "VOData/DisplayListNode.h"
#include "ZOUI/TriadTypes.h"

class QVxTriadModifierImpl;

// Its matrix is the triad's pending transform. The display list holds one list with the number 0, and in it a list for
// each part with the bit of its hot zone as number.
class QVxTriadNode : public VOxDisplayListNode
{
    TQU_META(QVxTriadNode)

public:
    using EHotZone = WAxTriadTypes::EHotZone;

    // Without segments it shows those of the triad.
    explicit QVxTriadNode(QVxTriadModifierImpl* triad, std::optional<QVxTriadSegments> segments = {});

    QVxTriadModifierImpl* TriadModifierImpl() const { return m_triad; }
    bool IsSelectable(EHotZone zone) const;
    bool IsDragging() const { return m_isDragging; }

    // Builds the list anew when the triad looks different, not for moving it.
    void UpdateDisplayList(const PkGeMatrix3d& matrix, EHotZone zone);
    TQuRef<VOxDisplayListItem> FindPart(EHotZone zone); // with all that belongs to it; empty when it isn't drawn

    // During a drag a copy is shown in its place.
    void StartDrag();
    void EndDrag();

    // What a tick of a ruler stands for, in the ruler's unit or degrees: "0.400", "15.00". False for everything else.
    bool GetItemValue(const TQuRef<VOxDisplayListItem>& item, std::wstring& text) const;

private:
    // What the display list was built for, besides the values of the triad.
    struct Look
    {
        QVxTriadSegments segments;
        uint32_t secondSelectable = 0, flags = 0;
        EHotZone zone = WAxTriadTypes::None;
        bool isHighlighted = false, hasActiveField = false, isAtTip = false;

        bool operator==(const Look&) const = default;
    };

    void Build();
    QVxTriadSegments GetSegments() const;

    QVxTriadModifierImpl* m_triad; // owns the node
    std::optional<QVxTriadSegments> m_segments;
    Look m_look;
    bool m_isDragging = false;
};
