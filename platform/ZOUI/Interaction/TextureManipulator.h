// The handle with which the user lays a picture onto surfaces: it floats over them, and he drags parts of it to move,
// turn or scale the picture.
//
// It knows nothing of pictures: whoever shows it says what the values are, and hears of drags through events.
#pragma once

#include "MFC/Rect.h"
#include "ZOUI/Interaction/Input.h"

#include <map>

class VOxSceneView;
class WAxTextureManipulatorNotifier;

struct XformControlHost
{
    enum HotZone : int
    {
        None = 0,
        MoveX = 2,
        MoveY = 3,
        MoveFreely = 4,
        Rotate = 5,
        ScaleX = 6,
        ScaleY = 7,
        ScaleBoth = 8,
    };
};

class WAxTextureManipulator : public WAxInput
{
public:
    using HotZone = XformControlHost::HotZone;

    struct Values
    {
        double translationX = 0, translationY = 0;
        double angle = 0; // degrees, anticlockwise
        double scaleX = 1, scaleY = 1;

        bool operator==(const Values&) const = default;
    };

    WAxTextureManipulator(WAxInteractor* interactor, std::wstring name, WAxToken token);
    ~WAxTextureManipulator() override;

    std::wstring Type() const override { return L"TextureManipulator"; }
    WAxToken Value() const override { return {}; }
    bool Satisfied() const override { return true; }
    void OnInteractorActivate() override;
    void OnInteractorTerminate() override;

    void SetValues(const Values& values);                         // nothing while the user drags
    void EnableHotZone(HotZone zone) { m_zones.erase(zone); }     // as all are at first
    void DisableHotZone(HotZone zone) { m_zones[zone] = Greyed; } // shown greyed
    void HideHotZone(HotZone zone) { m_zones[zone] = Hidden; }
    void SetNotifier(WAxTextureManipulatorNotifier* notifier) { m_notifier = notifier; } // not owned

    static CSize GetSize() { return {kSize, kSize}; } // pixels
    void Show(VOxSceneView& view, CPoint middle);     // of it, in the view
    void Hide();
    bool IsShown() const;
    bool IsDragging() const { return m_dragged != XformControlHost::None; }

    // --- For other modules
    const Values& GetValues() const { return m_values; }

protected:
    void OnDisabledChanged() override;

private:
    class Hands;
    class Picture;

    static constexpr int kSize = 128;
    enum EZoneState
    {
        Usable,
        Greyed,
        Hidden,
    };

    EZoneState GetState(HotZone zone) const;
    HotZone Find(CPoint pixel) const; // that can be used
    void StartDrag(HotZone zone, CPoint pixel);
    void Drag(CPoint pixel, bool isEnd);
    void CancelDrag();
    void Redraw();

    std::map<HotZone, EZoneState> m_zones;
    Values m_values, m_valuesBefore; // the drag
    HotZone m_dragged = XformControlHost::None, m_hovered = XformControlHost::None;
    CPoint m_middle, m_start;
    bool m_hasMoved = false;  // since the press
    double m_pixelLength = 0; // in the model
    WAxTextureManipulatorNotifier* m_notifier = nullptr;
    std::unique_ptr<Picture> m_picture;
    std::unique_ptr<Hands> m_hands;
};

// --- Its events ------------------------------------------------------------------------------------------------------

class WAxTextureManipulatorDragTypeArgs : public WAxEventArgs
{
public:
    enum EHotZone : int
    {
        OffsetX = 2,
        OffsetY = 4,
        Rotation = 8,
        ScaleX = 16,
        ScaleY = 32,
        ScaleBoth = ScaleX | ScaleY,
    };

    WAxTextureManipulatorDragTypeArgs(EEvent event, WAxInput* subject, int zone)
        : WAxEventArgs(event, subject, false), m_zone(zone)
    {
    }

    int HotZone() const { return m_zone; }

private:
    int m_zone;
};

// A step of a drag, and its end.
class WAxTextureManipulatorDragDistEquations : public WAxTextureManipulatorDragTypeArgs
{
public:
    WAxTextureManipulatorDragDistEquations(EEvent event, WAxInput* subject, int zone, std::wstring value)
        : WAxTextureManipulatorDragTypeArgs(event, subject, zone), m_value(std::move(value))
    {
    }

    const std::wstring& Equation1() const { return m_value; } // the new value of what is dragged, as a number

private:
    std::wstring m_value;
};

// Tells the interactor of drags.
class WAxTextureManipulatorNotifier
{
public:
    WAxTextureManipulatorNotifier(WAxInteractor* interactor, WAxTextureManipulator* manipulator);
    WAxTextureManipulatorNotifier(const WAxTextureManipulatorNotifier&) = delete;
    virtual ~WAxTextureManipulatorNotifier() = default;

    virtual void OnDragStart(XformControlHost::HotZone zone);
    virtual void OnDrag(XformControlHost::HotZone zone, double value, bool isEnd);

private:
    WAxInteractor* m_interactor;
    WAxTextureManipulator* m_manipulator;
};
