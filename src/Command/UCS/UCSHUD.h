// The values of a coordinate system beside the cursor while it is being placed.
#pragma once

#include "Command/UCS/UCSTriadNode.h"
#include "WyKernel/Unit.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

#include <array>
#include <optional>

class QVxCGUCSState;
class ZOxCommand;

// What the steps of the command see of it.
class QVxCGUCSDialog
{
public:
    enum EMode : int
    {
        Offsets = 0,
        OffsetX = 1, // of this axis alone
        OffsetY = 2,
        OffsetZ = 3,
        AngleX = 4,
        AngleY = 5,
        AngleZ = 6,
        PointX = 7, // asks for the point towards which the axis is to go
        PointY = 8,
        PointZ = 9,
        OfHotZone = 10, // one of those above, or a general prompt when there is no active hot zone
    };

    // What somebody typed into a field, and the hot zone for which the field stands.
    struct TypedValue
    {
        double value;
        CGUCSTriadNode::EHotZone zone;
    };

    virtual ~QVxCGUCSDialog() = default;

    // Shows the fields for the callback, which hears what is typed.
    virtual bool Show(ZOxHeadsUpDisplayCallback* callback, EMode mode) = 0;
    virtual bool Close() = 0; // false: nothing was shown
    virtual bool IsValid() const = 0;
    virtual bool IsShown() const = 0;
    virtual void RefreshValues() = 0; // what the coordinate system has now, except where somebody types
    virtual void SetVisible(bool isVisible) = 0;
    virtual void EnsureDisplayed() = 0;

    // What a drag of the active hot zone has come to. Others show nothing.
    virtual void ShowOffsets(double x, double y, double z) = 0;
    virtual void ShowAngle(double angle) = 0;

    // Nobody has typed the text: it is the value that the coordinate system has, rounded.
    virtual bool IsUntouched(const ZOxHeadsUpDisplayEditField& field, const CString& text) const = 0;

    // None when the text is no value of the field's unit.
    virtual std::optional<TypedValue> ParseFieldValue(const ZOxHeadsUpDisplayEditField& field,
                                                      const CString& text) const = 0;
};

// It is a callback itself, for who has none: then what is typed moves the triad at once.
class QVxCGUCSHUD : public QVxCGUCSDialog, public ZOxHeadsUpDisplayCallback
{
public:
    QVxCGUCSHUD(ZOxCommand* command, QVxCGUCSState& owner);
    ~QVxCGUCSHUD() override;

    static CGUCSTriadNode::EHotZone HotZoneOfField(const ZOxHeadsUpDisplayField& field);

    bool Show(ZOxHeadsUpDisplayCallback* callback, EMode mode) override;
    bool Close() override;
    bool IsValid() const override { return true; }
    bool IsShown() const override { return m_isInitialized; }
    void RefreshValues() override;
    void SetVisible(bool isVisible) override { isVisible ? Resume() : Suspend(); }
    void EnsureDisplayed() override;
    void ShowOffsets(double x, double y, double z) override;
    void ShowAngle(double angle) override;
    bool IsUntouched(const ZOxHeadsUpDisplayEditField& field, const CString& text) const override;
    std::optional<TypedValue> ParseFieldValue(const ZOxHeadsUpDisplayEditField& field,
                                              const CString& text) const override;

    void Resume();
    void Suspend(); // until it is resumed, for the same callback
    void ExecuteCommand();
    void Repaint();

    bool HUDPreTranslateMessage(MSG* message, ZOxHeadsUpDisplayEditField* field) override;
    bool HUDValueChanged(ZOxHeadsUpDisplayEditField* field, const CString& text) override;
    bool HUDValueCommitted(ZOxHeadsUpDisplayEditField* field, const CString& text) override;
    void HUDEditStart() override { m_isEditing = true; }
    void HUDEditFinished() override { m_isEditing = false; }

    // --- For other modules
    bool IsEditing() const { return m_isEditing; }
    void EndEditing() { m_isEditing = false; }

private:
    static constexpr int kValues = 6; // three offsets and three angles

    EMode GetModeOfHotZone() const;
    void FillFields();
    void ShowHint(bool isFromReference);
    void AddValue(int value);
    void Init();
    KYxUnitComplex GetUnit(int value) const;
    std::wstring Write(int value, double number) const;
    std::wstring WriteStored(int value) const; // what the coordinate system has

    ZOxCommand* m_command;
    QVxCGUCSState& m_owner;
    ZOxHeadsUpDisplay& m_display;
    ZOxHeadsUpDisplayCallback* m_callback = nullptr; // null when closed
    EMode m_mode = OfHotZone;
    std::vector<ZOxHeadsUpDisplayField*> m_fields; // that are shown
    ZOxHeadsUpDisplayInformationField m_title, m_hint;
    std::array<ZOxHeadsUpDisplayEditField, kValues> m_values;
    bool m_showsStored = false; // otherwise how much further
    bool m_isShown = false;
    bool m_isInitialized = false;
    bool m_isEditing = false;
};
