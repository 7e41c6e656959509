// The fields of the heads-up display: texts, values that the user types, and fields that stand at a place of their own.
#pragma once

#include "MFC/Rect.h"
#include "MFC/String.h"
#include "Windows/Drawing/Icon.h"

class CDC;
class ZOxHeadsUpDisplay;

class ZOxHeadsUpDisplayField
{
public:
    enum EKind : uint32_t
    {
        Information = 0,
        Image = 1,
        Edit = 2,
        RVEC = 3, // typed in an edit that the display's callback supplies
        Position = 4,
    };

    static constexpr int s_CursorOffset = 18; // pixels from the cursor to what stands beside it
    static constexpr COLORREF s_Black = RGB(0, 0, 0);
    static constexpr COLORREF s_Gray = RGB(236, 236, 236);
    static constexpr COLORREF s_Red = RGB(200, 0, 0);
    static constexpr COLORREF s_White = RGB(255, 255, 255);

    ZOxHeadsUpDisplayField(EKind kind, int id, bool isVisible) : m_kind(kind), m_id(id), m_isVisible(isVisible) {}
    ZOxHeadsUpDisplayField(const ZOxHeadsUpDisplayField&) = delete;
    ZOxHeadsUpDisplayField& operator=(const ZOxHeadsUpDisplayField&) = delete;
    virtual ~ZOxHeadsUpDisplayField(); // a display that shows it is cancelled

    EKind GetKind() const { return m_kind; }
    int GetId() const { return m_id; }
    bool IsVisible() const { return m_isVisible; }
    void SetVisible(bool isVisible) { m_isVisible = isVisible; }

    virtual CString GetText() const = 0; // all that can be read of it
    virtual bool IsInEdit() const { return false; }

    CSize ComputeSize(CDC& dc) { return m_size = Measure(dc); }
    CSize GetSize() const { return m_size; }
    int Draw(CDC& dc, CPoint origin);          // the width that it took
    CRect FieldRect() const { return m_rect; } // where it was drawn last

protected:
    virtual CSize Measure(CDC& dc) = 0;
    virtual void Paint(CDC& dc, const CRect& place) const = 0;

private:
    friend class ZOxHeadsUpDisplay;

    EKind m_kind;
    int m_id;
    bool m_isVisible;
    CSize m_size;
    CRect m_rect;

protected:
    ZOxHeadsUpDisplay* m_display = nullptr; // as long as it is shown
};

class ZOxHeadsUpDisplayInformationField : public ZOxHeadsUpDisplayField
{
public:
    ZOxHeadsUpDisplayInformationField(CString text, int id, bool isVisible)
        : ZOxHeadsUpDisplayField(Information, id, isVisible), m_text(std::move(text))
    {
    }

    void SetInformationText(const CString& text) { m_text = text; }
    CString GetText() const override { return m_text; }

private:
    CSize Measure(CDC& dc) override;
    void Paint(CDC& dc, const CRect& place) const override;

    CString m_text;
};

class ZOxHeadsUpDisplayImageField : public ZOxHeadsUpDisplayField
{
public:
    ZOxHeadsUpDisplayImageField(HICON icon, int id, bool isVisible) // takes the icon over
        : ZOxHeadsUpDisplayField(Image, id, isVisible), m_icon(icon)
    {
    }
    ~ZOxHeadsUpDisplayImageField() override;

    CString GetText() const override { return {}; }

private:
    CSize Measure(CDC& dc) override;
    void Paint(CDC& dc, const CRect& place) const override;

    HICON m_icon;
};

// What is changed here shows when the display is painted again.
class ZOxHeadsUpDisplayEditField : public ZOxHeadsUpDisplayField
{
public:
    // With a lock width the control in which the field is typed is always there, that many pixels wide; otherwise it
    // only appears while somebody types.
    ZOxHeadsUpDisplayEditField(bool isEditable, int id, bool isVisible, int lockWidth = 0)
        : ZOxHeadsUpDisplayEditField(Edit, isEditable, id, isVisible, lockWidth)
    {
    }

    CString GetValue() const { return m_value; }
    virtual void SetValue(const CString& value) { m_value = value; }
    virtual CString GetControlText() const { return m_value; }   // while nobody types
    void SetHeader(const CString& header) { m_header = header; } // what the value is; the display may hide headers
    void SetPreValue(const CString& text) { m_preValue = text; } // texts before and after the value
    void SetPostValue(const CString& text) { m_postValue = text; }
    bool HasError() const { return m_hasError; }
    void SetError(bool hasError) { m_hasError = hasError; }
    bool IsEditable() const { return m_isEditable; }
    void SetEditable(bool isEditable) { m_isEditable = isEditable; }
    bool IsLocked() const { return m_isLocked; }
    void SetLocked(bool isLocked) { m_isLocked = isLocked; } // looks as if the value is settled

    bool LockControl() const { return m_lockWidth > 0; }
    int LockWidth() const { return m_lockWidth; }
    CSize GetControlSize() const { return m_controlSize; }
    int GetControlOffset() const { return m_controlOffset; } // from the field's left edge

    void SetEditing(bool isEditing) { m_isEditing = isEditing; }
    bool IsInEdit() const override { return m_isEditing; }
    CString GetText() const override { return GetLeadingText() + m_value + m_postValue; }

    // --- For other modules
    void CancelEditing(); // nobody types into it any more; the value stays as it is

protected:
    ZOxHeadsUpDisplayEditField(EKind kind, bool isEditable, int id, bool isVisible, int lockWidth)
        : ZOxHeadsUpDisplayField(kind, id, isVisible), m_isEditable(isEditable), m_lockWidth(lockWidth)
    {
    }

private:
    CSize Measure(CDC& dc) override;
    void Paint(CDC& dc, const CRect& place) const override;

    CString GetLeadingText() const;

    CString m_header, m_preValue, m_value, m_postValue;
    bool m_isEditable;
    bool m_isLocked = false;
    bool m_hasError = false;
    bool m_isEditing = false;
    int m_lockWidth;
    CSize m_controlSize;
    int m_controlOffset = 0;
};

class ZOxHeadsUpDisplayRVECField : public ZOxHeadsUpDisplayEditField
{
public:
    ZOxHeadsUpDisplayRVECField(bool isEditable, int id, bool isVisible, int lockWidth = 0)
        : ZOxHeadsUpDisplayEditField(RVEC, isEditable, id, isVisible, lockWidth)
    {
    }

    // A text that the control shows in place of the value, until the value changes.
    void SetSpecialDisplayValue(const CString& text) { m_specialDisplayValue = text; }
    CString GetControlText() const override
    {
        return m_specialDisplayValue.IsEmpty() ? GetValue() : m_specialDisplayValue;
    }
    void StoreOriginalValue(const CString& value) { m_originalValue = value; }
    void SetValue(const CString& value) override;

    bool IsMenuDisabled() const { return !IsEditable(); }             // the arrow in the field does nothing
    void EditedViaMRU(bool isChoosing) { m_isChoosing = isChoosing; } // the list of recent values opens, and closes
    bool IsChoosing() const { return m_isChoosing; }

    // --- For other modules
    CString SpecialDisplayValue() const { return m_specialDisplayValue; }

private:
    CString m_specialDisplayValue, m_originalValue;
    bool m_isChoosing = false;
};

// Shows the field that is linked to it at a point. The first position field of a display has none: there the display
// keeps its own upper left corner.
class ZOxHeadsUpDisplayPositionField : public ZOxHeadsUpDisplayField
{
public:
    enum ERelativeTo : int
    {
        ToScreen = 0,
        ToCursor = 1,
    };

    ZOxHeadsUpDisplayPositionField(ZOxHeadsUpDisplayField* linked, int id, bool isVisible)
        : ZOxHeadsUpDisplayField(Position, id, isVisible), m_linked(linked)
    {
    }

    CPoint GetPoint() const { return m_point; }
    ERelativeTo RelativeTo() const { return m_relativeTo; }
    void SetPosition(int x, int y, ERelativeTo relativeTo) { m_point = {x, y}, m_relativeTo = relativeTo; }
    ZOxHeadsUpDisplayField* GetLinkedField() const { return m_linked; }

    CString GetText() const override { return m_linked ? m_linked->GetText() : CString(); }

private:
    CSize Measure(CDC& dc) override { return m_linked ? m_linked->ComputeSize(dc) : CSize(); }
    void Paint(CDC& dc, const CRect& place) const override;

    ZOxHeadsUpDisplayField* m_linked;
    CPoint m_point;
    ERelativeTo m_relativeTo = ToScreen;
};
