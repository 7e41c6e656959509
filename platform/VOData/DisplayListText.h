// A text in the scene. It always faces the viewer and keeps its size on the screen.
#pragma once

#include "Jo/DrawTarget.h"
#include "VOData/DisplayListItem.h"

class VOxDisplayListText : public VOxDisplayListItem
{
    TQU_META(VOxDisplayListText)

public:
    explicit VOxDisplayListText(std::wstring text, const PkGePoint3d& position)
        : m_text(std::move(text)), m_position(position)
    {
    }

    const std::wstring& GetText() const { return m_text; }
    const PkGePoint3d& GetPosition() const { return m_position; }
    const JOxTextStyle& GetStyle() const { return m_style; }
    void SetStyle(const JOxTextStyle& style);

    // Which place of the text is at the position: 0 to 8 from the lower left to the upper right, 4 is the middle.
    void SetHotspot(int hotspot);

    virtual PkGePoint3d GetSize() const;                                                     // in pixels
    static BBox ComputeTextBoundingBox(const std::wstring& text, const JOxTextStyle& style); // in pixels

    BBox BoundingBox(VOxDLContext* context) override { return {m_position, m_position}; }
    BBox GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene) override;
    bool IsViewDependent() override { return true; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

    // --- For other modules
    void SetText(std::wstring text);
    void SetPosition(const PkGePoint3d& position);

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    BBox GetPlace() const; // in pixels from the position, up and to the right

    std::wstring m_text;
    PkGePoint3d m_position;
    JOxTextStyle m_style;
    int m_hotspot = 4;
};
