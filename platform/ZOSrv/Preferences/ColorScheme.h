// The colours and line widths in which the application draws what isn't part of the model.
#pragma once

#include "JOData/Color.h"

#include <cstdint>
#include <string>

// What the user sees of a colour scheme in lists.
struct JAxColorSchemeItem
{
    std::wstring displayName;
    bool isVisible = true;

    bool operator==(const JAxColorSchemeItem&) const = default;
};

// Paths of the pictures that a scheme puts behind and around the model.
struct ZOxColorSchemeImages
{
    std::wstring background, sliceCap, environmentCube, environment;

    bool operator==(const ZOxColorSchemeImages&) const = default;
};

class ZOxColorScheme
{
public:
    struct Background
    {
        JOxColor plain, top, bottom;
    };

    ZOxColorScheme(std::wstring_view displayName, const Background& background)
        : m_item{std::wstring(displayName)}, m_background(background)
    {
    }

    const JAxColorSchemeItem& GetItem() const { return m_item; }
    void SetItem(const JAxColorSchemeItem& item) { m_item = item; }
    const ZOxColorSchemeImages& GetImages() const { return m_images; }
    void SetImages(const ZOxColorSchemeImages& images) { m_images = images; }

    // Behind the model: one colour, or a gradient.
    JOxColor GetBackgroundColor() const { return m_background.plain; }
    JOxColor GetBackgroundTopColor() const { return m_background.top; }
    JOxColor GetBackgroundBottomColor() const { return m_background.bottom; }

    JOxColor Get2DSheetBorderColor() const { return {0.45f, 0.48f, 0.52f, 1}; } // of drawings

    // Selections.
    JOxColor GetPrimarySelectColor() const { return {0.25f, 0.6f, 1, 1}; }
    JOxColor GetSecondarySelectColor() const { return {0.3f, 0.8f, 0.35f, 1}; }
    JOxColor GetTertiarySelectColor() const { return {0.95f, 0.65f, 0.15f, 1}; }
    JOxColor GetHighlightColor() const { return {1, 0.45f, 0.1f, 1}; }                  // under the cursor
    JOxColor GetInclusiveSelectionColor() const { return {0.3f, 0.75f, 0.35f, 0.25f}; } // takes what it touches
    JOxColor GetExclusiveSelectionColor() const { return {0.3f, 0.5f, 0.9f, 0.25f}; }   // takes what it holds whole

    // What commands show in the view.
    JOxColor GetInactiveComponentColor() const { return {0.7f, 0.74f, 0.8f, 1}; } // while another one is edited
    JOxColor GetWorkFeatureColor() const { return {0.95f, 0.7f, 0.25f, 1}; }
    JOxColor GetDimensionColor() const { return {0.15f, 0.15f, 0.2f, 1}; }
    JOxColor GetMeasureColor() const { return {0.1f, 0.25f, 0.65f, 1}; } // of results
    JOxColor GetCurvatureCombColor() const { return {0.7f, 0.15f, 0.55f, 1}; }
    JOxColor GetSickColor() const { return {0.85f, 0.15f, 0.15f, 1}; } // of what can't be as it is asked for
    JOxColor GetUnderConstrainedCurveColor() const { return {0.2f, 0.6f, 0.25f, 1}; }
    JOxColor GetFullConstrainCurveColor() const { return {0.1f, 0.15f, 0.55f, 1}; } // nothing is left open
    JOxColor GetIntersectPreviewColor() const { return {0.25f, 0.4f, 0.9f, 1}; }    // of what two bodies will share
    JOxColor GetSketchPreviewColor() const { return {0.2f, 0.55f, 0.2f, 1}; }
    JOxColor GetAddPreviewColor() const { return {0.2f, 0.65f, 0.3f, 1}; } // of what will be there
    JOxColor GetReticleColor() const { return {0.35f, 0.35f, 0.4f, 1}; }
    JOxColor GetGripHighlightingColor() const { return {1, 0.85f, 0.2f, 1}; }
    JOxColor GetLinearMoveGripColor() const { return {1, 0.75f, 0.1f, 1}; }
    JOxColor GetTriadXColor() const { return {0.9f, 0.2f, 0.2f, 1}; }
    JOxColor GetTriadYColor() const { return {0.2f, 0.7f, 0.25f, 1}; }
    JOxColor GetTriadZColor() const { return {0.2f, 0.35f, 0.95f, 1}; }
    JOxColor GetTriadOriginColor() const { return {0.9f, 0.8f, 0.3f, 1}; }
    JOxColor GetTriadOriginRelativeColor() const { return {0.65f, 0.3f, 0.85f, 1}; } // bound to picked geometry
    JOxColor GetTriadInactiveColor() const { return {0.6f, 0.6f, 0.65f, 1}; }
    JOxColor GetTriadUnselectableColor() const { return {0.45f, 0.47f, 0.52f, 1}; }
    JOxColor GetGlobalMoveGripColor() const { return {0.95f, 0.95f, 0.97f, 1}; }
    JOxColor GetPlanarMoveGripColor() const { return {1, 0.8f, 0.3f, 1}; }
    JOxColor GetLinearScaleGripColor() const { return {0.3f, 0.6f, 0.9f, 1}; }
    JOxColor GetPlanarScaleGripColor() const { return {0.45f, 0.7f, 0.95f, 1}; }
    JOxColor GetGlobalScaleGripColor() const { return {0.6f, 0.75f, 0.9f, 1}; }
    JOxColor GetRotateSphereGripColor() const { return {0.35f, 0.75f, 0.4f, 1}; }
    JOxColor GetRotateLeadingLineColor() const { return {0.45f, 0.6f, 0.5f, 1}; }
    JOxColor GetRotateSectorColor() const { return {0.55f, 0.8f, 0.6f, 0.5f}; }

    // Widths in pixels.
    uint16_t GetThinLineWidth() const { return 1; }
    uint16_t GetThickLineWidth() const { return 3; }

private:
    JAxColorSchemeItem m_item;
    ZOxColorSchemeImages m_images;
    Background m_background;
};
