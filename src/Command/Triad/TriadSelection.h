// A hot zone of a triad that is under the cursor.
#pragma once

#include "Command/Triad/TriadNode.h"
#include "Scene/Selector/InputSelection.h"

class QVxTriadSelection : public WAxSelection
{
    DECLARE_SELECTION(WAxSelection)

public:
    // The picked item lies in the hot zone: a part of an arrow, a tick.
    QVxTriadSelection(const TQuRef<QVxTriadNode>& node, const VOxScenePath& path, const PkGePoint3d& point,
                      WAxTriadTypes::EHotZone zone, const TQuRef<VOxDisplayListItem>& picked);
    ~QVxTriadSelection() override;

    QVxTriadNode* GetNode() const { return m_node.get(); } // null once the triad is gone
    const WAxTriadZone& HotZone() const { return m_zone; }
    WAxTriadTypes::EHotZone TickKind() const; // None unless a tick of a ruler was picked
    void ApplyTickValue() const;              // gives the triad the value of the picked tick

    // The prompt that a tool tip has replaced in the status bar. It comes back with the selection's end.
    void SaveStatusText(const std::wstring& text) { m_statusText = text; }
    void RestoreStatusText();
    bool HasSavedStatusText() const { return m_statusText.has_value(); }

    using WAxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override; // of one hot zone only ticks differ
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    bool PreventsSelectOther(bool isFirst) const override { return isFirst; }

protected:
    std::wstring GetNameInModel() const override { return std::to_wstring(m_zone.hotZone); }

private:
    TQuRef<VOxDisplayListItem> GetTick() const; // the whole one, with its number; empty when none was picked

    TQuRef<QVxTriadNode> m_node;
    WAxTriadZone m_zone;
    TQuRef<VOxDisplayListItem> m_picked;
    std::optional<std::wstring> m_statusText;
};
