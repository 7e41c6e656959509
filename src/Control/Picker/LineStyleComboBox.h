// Picks a line type of a document. Each entry shows a sample beside the name; the last one opens the dialog in which
// further line types can be loaded.
#pragma once

#include "ZOUI/Controls/ImageComboBox.h"

class CDC;
class ZOxSceneDoc;

class QVxLineStyleComboBox : public ZOxImageComboBox
{
    DECLARE_MESSAGE_MAP()

public:
    enum Flags : uint32_t
    {
        NoOther = 1,
        NoByLayer = 2,
        OnlyStandard = 4,
    };

    explicit QVxLineStyleComboBox(ZOxSceneDoc* document, uint32_t flags = 0) : m_flags(flags), m_document(document) {}

    // The id is kept even when the document has no such line type, which answers false.
    bool SelectLineType(uint32_t id);
    bool SelectLastSelectedLinetype() { return SelectLineType(m_selected); }
    uint32_t GetSelectedLineType() const { return m_selected; }
    bool GetIsByLayer() const;
    bool AllowOtherSelection() const { return !(m_flags & NoOther); }
    bool AllowByLayerSelection() const { return !(m_flags & NoByLayer); }

    // A black line; on a selected item in the colour that stands out there.
    static void DrawLineType(CDC& dc, uint32_t id, const CRect& rect, bool isSelected, ZOxSceneDoc* document);

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

protected:
    virtual void LoadLinetypesFromDoc();
    virtual void DrawLineStyles(CDC* dc, CRect rect, int index, bool isSelected);

    void PreSubclassWindow() override;

private:
    static constexpr int kItemHeight = 45;

    LRESULT OnInitControl(WPARAM, LPARAM);
    BOOL OnChangeSelection();
    bool LaunchSelectLinetypeDialog(); // false: cancelled
    int AddLinetypeToCombo(uint32_t id);
    void DrawLineStyleText(CDC* dc, uint32_t id, CRect rect) const;
    void SizeDroplistItemHeightToContent();

    const uint32_t m_flags;
    ZOxSceneDoc* const m_document;
    uint32_t m_selected = 0;
};
