// A hot zone of a triad that is under the cursor.
#pragma once

#include "Command/Input/InputSelection.h"
#include "Command/Triad/TriadNode.h"

class QVxTriadSelection : public WAxSelection
{
public:
    static constexpr int32_t kType = 637;

    QVxTriadSelection(const TQuRef<QVxTriadNode>& node, const VOxScenePath& path, const PkGePoint3d& point,
                      const TQuRef<VOxDisplayListItem>& zone, const TQuRef<VOxDisplayListItem>& picked);
    ~QVxTriadSelection() override;

    QVxTriadNode* GetNode() const { return m_node.get(); } // null once the triad is gone
    WAxTriadZone HotZone() const;
    WAxTriadTypes::EHotZone TickKind() const; // None unless a tick of a ruler was picked
    void ApplyTickValue() const;              // gives the triad the value of the picked tick

    // The prompt that a tool tip has replaced in the status bar. It comes back with the selection's end.
    void SaveStatusText(const std::wstring& text) { m_statusText = text; }
    void RestoreStatusText();
    bool HasSavedStatusText() const { return m_statusText.has_value(); }

    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override;
    int32_t GetSelectionType() const override { return kType; }
    bool IsKindOf(int32_t type) const override { return type == kType || WAxSelection::IsKindOf(type); }
    using WAxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    int Classify() const override { return VOxSelection::Point; }
    bool PreventsSelectOther(bool isFirst) const override { return isFirst; }

private:
    TQuRef<QVxTriadNode> m_node;
    TQuRef<VOxDisplayListItem> m_zone;
    TQuRef<VOxDisplayListItem> m_picked; // in it: a part of an arrow, a tick
    std::optional<std::wstring> m_statusText;
};
