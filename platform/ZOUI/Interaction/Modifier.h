// The base of the inputs that the user drags in the scene or types values for: triads and their like.
//
// Its values are its dimensions, counted from 0. Each has a text, as it was typed, and may have a field in a toolbar or
// in a panel.
#pragma once

#include "Windows/Types.h"
#include "ZOUI/Interaction/Input.h"
#include "pkge232/Geometry3d.h"

class ZOxMiniToolbar;
class ZOxRvecControllerMgr;
class ZOxView;

class WAxModifier : public WAxInput
{
public:
    static constexpr uint32_t kNoDimension = 0xFFFFFFFF;

    WAxModifier(WAxInteractor* interactor, WAxToken token, std::wstring name)
        : WAxInput(interactor, std::move(name), std::move(token), ModifierInput)
    {
    }
    ~WAxModifier() override;

    // --- Place
    virtual PkGePoint3d Position() const = 0;
    virtual PkGePoint3d ZeroPosition() const { return Position(); } // where it started
    virtual PkGePoint3d DimensionPosition(ZOxView* /*view*/, uint32_t /*dimension*/) const { return Position(); }
    virtual PkGePoint3d DimensionClientPosition(ZOxView* view, uint32_t dimension) const // in pixels
    {
        return DimensionPosition(view, dimension);
    }

    // --- Dimensions
    virtual uint32_t Dimensions() const = 0;
    virtual uint32_t ActiveDimension() const = 0; // kNoDimension: none
    virtual void ActivateDimension(uint32_t dimension) = 0;
    virtual HWND ActiveDimensionWindow() const { return nullptr; }
    virtual std::wstring GetDimensionText(uint32_t dimension) const = 0;
    virtual void SetDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text) = 0;
    virtual void SetDimensionText_Old(uint32_t dimension, const std::wstring& text) = 0; // moves it, too
    virtual bool GetValueState(uint32_t dimension) const = 0; // the text is a value that is allowed
    virtual void SetValueState(uint32_t dimension, bool isValid) = 0;
    virtual void UpdateHotZoneByActiveDimension(uint32_t /*dimension*/) {}
    virtual void CommitMRUValues() {} // into the lists of recent values
    bool AreValuesValid() const;

    // When it is activated next, the user goes on at its first or last dimension.
    bool ActivateIntoFirstDimension() const { return m_entersFirst; }
    void ActivateIntoFirstDimension(bool enter) { m_entersFirst = enter; }
    bool ActivateIntoLastDimension() const { return m_entersLast; }
    void ActivateIntoLastDimension(bool enter) { m_entersLast = enter; }

    // --- Drags
    virtual bool IsDragging() const { return false; }
    virtual bool CanShowContextMenu() const { return true; }
    bool Inert() const { return m_isInert; }                                  // shown, but can't be dragged
    const std::vector<double>& GetSnapValues() const { return m_snapValues; } // at which drags stop, beside the steps
    void SetSnapValues(std::vector<double> values) { m_snapValues = std::move(values); }

    // --- While a quasi-active modifier takes values, picking goes on.
    virtual void QuasiActivate() = 0;
    virtual void QuasiDeactivate(bool isSilent) = 0;
    virtual bool CommandCompleting() { return false; } // true: a value is still being typed
    virtual bool ShouldChangeActiveModifier() const { return false; }

    // Another modifier may be shown and dragged in this one's place: its surrogate.
    bool HasSurrogateModifier() const { return m_surrogate != nullptr; }
    virtual bool HasSurrogator() const { return HasSurrogateModifier(); }
    WAxModifier* GetSurrogateModifier() const { return m_surrogate; }
    void SetSurrogateModifier(WAxModifier* surrogate); // not owned; null: none
    virtual WAxModifier* GetModifierBeingSurrogated() const { return m_surrogated; }

    ZOxRvecControllerMgr* RvecControllerMgr() const; // the interactor's; null without one

    // --- For other modules
    void Inert(bool inert) { m_isInert = inert; }

private:
    std::vector<double> m_snapValues;
    WAxModifier* m_surrogate = nullptr;
    WAxModifier* m_surrogated = nullptr;
    bool m_entersFirst = false;
    bool m_entersLast = false;
    bool m_isInert = false;
};

// --- Its events ------------------------------------------------------------------------------------------------------

class WAxModifierPositionChangedEventArgs : public WAxEventArgs
{
public:
    WAxModifierPositionChangedEventArgs(WAxModifier* subject, bool byProgram)
        : WAxEventArgs(PositionChanged, subject, false), m_isByProgram(byProgram)
    {
    }

    // --- For other modules
    bool ProgrammaticDrag() const { return m_isByProgram; }

private:
    bool m_isByProgram;
};

class WAxModifierActiveDimensionChangedEventArgs : public WAxEventArgs
{
public:
    WAxModifierActiveDimensionChangedEventArgs(WAxModifier* subject, uint32_t previous, uint32_t active, bool force)
        : WAxEventArgs(ActiveDimensionChanged, subject, false), m_previous(previous), m_active(active), m_force(force)
    {
    }

    uint32_t ActiveDimension() const { return m_active; }
    bool IsForceUpdateHotzone() const { return m_force; } // even if the dimension was active already

    // --- For other modules
    uint32_t PreviousDimension() const { return m_previous; }

private:
    uint32_t m_previous, m_active;
    bool m_force;
};

class WAxModifierStartInteractiveDragEventArgs : public WAxEventArgs
{
public:
    explicit WAxModifierStartInteractiveDragEventArgs(WAxModifier* subject)
        : WAxEventArgs(InteractiveDragStarted, subject, false)
    {
    }
};

class WAxModifierEndInteractiveDragEventArgs : public WAxEventArgs
{
public:
    explicit WAxModifierEndInteractiveDragEventArgs(WAxModifier* subject)
        : WAxEventArgs(InteractiveDragEnded, subject, false)
    {
    }
};
