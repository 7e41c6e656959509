// What coordinates that are typed have in common in sketches and in space: a toolbar over the view with value fields,
// and a triad in the scene, in whose frame they are measured.
//
// A value that was typed holds the point that follows the mouse; the other fields show where the point is.
#pragma once

#include "Command/Input/Points/PreciseInputTriad.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "QvSrv/Triad/PreciseInputBase.h"
#include "WyKernel/Fragment.h"

// The commands that the active view gets from the toolbar, for the command that owns it.
enum QVxPreciseInputCommand : UINT
{
    QVX_PRECISE_INPUT_ACCEPT = 31072,  // Enter, when nothing is left to the mouse
    QVX_PRECISE_INPUT_CANCEL = 34655,  // Esc
    QVX_PRECISE_INPUT_REFRESH = 34656, // the point must be adjusted, though the mouse has not moved
    // These go to the state that resumed the input.
    QVX_PRECISE_INPUT_SHOWN = 34650, // the user has shown or closed the toolbar of a sketch: with a pointer to a bool
    QVX_PRECISE_INPUT_REPOSITION = 34836, // the user wants to move the triad
};

class QVxPreciseInput : public QVxPreciseInputBase
{
public:
    QVxPreciseInput(const QVxPreciseInput&) = delete;
    QVxPreciseInput& operator=(const QVxPreciseInput&) = delete;
    ~QVxPreciseInput() override { Destroy(); }

    static CPoint GetDefaultPosition() { return {10, 15}; }

    // The document has the units, the other one the views in which the triad is seen below the parent. The toolbar is
    // shown if the user had it open the last time.
    bool Create(ZOxSceneDoc* document, ZOxSceneDoc* shownIn, const TQuRef<VOxGroupNode>& parent, CPoint position);
    void Destroy();
    bool SetVisible(bool visible);
    QVxNonWAxMiniToolbar* GetMiniToolbar() const { return m_toolbar.get(); } // null while it is hidden
    ZOxState* GetCurrentState() const { return m_state; }

    void SetFragment(const TQuRef<KYxFragment>& fragment) { m_fragment = fragment; } // whose parameters can be typed
    void SetBaseTransform(const PkGeMatrix3d& transform) { m_triad.SetBaseTransform(transform); }
    void SetUseRelativeOrigin(bool relative);
    bool GetUseRelativeOrigin() const { return m_isRelative; }
    void SetRelativeOrigin(const PkGePoint3d& origin); // heeded by relative input only
    virtual void SetPlane(EHotZone zone) = 0;          // None: nothing is typed any more

    virtual unsigned RemainingDOF() const = 0; // values that follow the mouse
    bool IsValid() const { return RemainingDOF() == 0; }

    // --- What the user does in the toolbar
    void OnRepositionTriad();
    void OnResetTriad();
    void OnTriadInputMode(bool relative);

    // --- Of the base
    const PkGeMatrix3d& GetBaseTransform() const override { return m_triad.GetBaseTransform(); }
    const PkGeMatrix3d& GetNetXForm() const override { return m_triad.GetNetXForm(); }
    PkGePoint3d GetRelativeOrigin() const override { return m_triad.GetRelativeOrigin(); }
    QVx3dXfmTriadNode* GetTriadNode() const override { return m_triad.GetTriadNode(); }
    EHotZone GetZone() const override { return m_triad.GetZone(); }
    void SetDefaultOrigin(const PkGePoint3d& origin) override;
    void SetNetXForm(const PkGeMatrix3d& transform) override { m_triad.SetNetXForm(transform); }
    void SetDefaultTrans(const PkGeMatrix3d& transform) override { m_triad.SetDefaultTrans(transform); }
    void SetZone(EHotZone zone) override { m_triad.SetZone(zone); }
    bool Resume(ZOxState* state, bool reset) override;
    bool Suspend(bool hideTriad) override;
    void RepositionTriadDone() override;

protected:
    enum EQuantity
    {
        Coordinate,
        Distance, // not below 0
        Angle,
    };

    struct Field
    {
        const wchar_t* item;
        EQuantity quantity = Coordinate;
        std::wstring text{}; // also that which follows the mouse
        bool isTyped = false;
        bool isWrong = false; // the last value that could be used holds the point
        double value = 0;

        bool IsValid() const { return isTyped && !isWrong; }
    };

    // The flag says whether the user wants the toolbar, whichever command runs.
    QVxPreciseInput(const wchar_t* layout, bool& isWanted, QVxPreciseInputTriad::EKind kind, std::vector<Field> fields)
        : m_layout(layout), m_isWanted(isWanted), m_triad(kind), m_fields(std::move(fields))
    {
    }

    virtual void PrepareToolbar() {} // it is there with its fields, and about to be shown
    virtual void ResetInputs() = 0;  // a point was placed, the next one starts anew
    virtual void OnClicked(const std::wstring& item);
    virtual void OnClosed() { SetVisible(false); }
    virtual bool IsUsable(size_t field) const { return true; } // a value that was typed, together with the others

    const Field& GetField(size_t field) const { return m_fields[field]; }
    void ReadField(size_t field);                             // its value, if it was typed
    void OnChange(size_t field);                              // its text, by the user
    void Type(size_t field, const std::wstring& text);        // as if the user had done it
    void ShowValue(size_t field, double value);               // unless one was typed
    void FocusField(size_t field);                            // now, and when the input is resumed
    size_t GetFocusedField() const { return m_focusedField; } // that gets the focus with the toolbar
    std::wstring Format(size_t field, double value) const;
    void UpdateViews() const;
    static void PostToActiveView(UINT command);

private:
    friend class QVxPreciseInputMTBNotifier;

    bool ShowToolbar();
    void HideToolbar();
    void SetText(size_t field, const std::wstring& text);
    void SetRVECError(size_t field, bool isWrong);
    bool HasFocus(size_t field) const;
    size_t FindFocusedField() const; // that which had the focus last, when none has it
    void ShowInputMode();
    const KYxUnitSimple& GetUnit(const Field& field) const;
    bool ToDouble(Field& field) const;

    const wchar_t* const m_layout;
    bool& m_isWanted;
    std::unique_ptr<QVxNonWAxMiniToolbar> m_toolbar;
    QVxPreciseInputTriad m_triad;
    std::vector<Field> m_fields;
    TQuRef<VOxGroupNode> m_parent;
    TQuRef<KYxFragment> m_fragment;
    ZOxSceneDoc* m_shownIn = nullptr;
    ZOxState* m_state = nullptr;
    TQuRef<KYxUnitManager> m_units;
    CPoint m_position = GetDefaultPosition();
    size_t m_focusedField = 0;
    bool m_isRelative = false;
};
