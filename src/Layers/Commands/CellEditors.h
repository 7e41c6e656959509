// The cells of lists that are edited with a button: switches with a picture, check marks and colours. Each editor shows
// and changes the value of the cell that is edited, and draws those of all others.
#pragma once

#include "JOData/Color.h"
#include "MFC/Button.h"
#include "Pravik/MaskedBitmap.h"
#include "ZOUI/Controls/ListCellEditor.h"

template <class Value> class QVxCellValueEditorData : public ZOxListCellEditorData
{
public:
    explicit QVxCellValueEditorData(const Value& data = {}) : m_data(data) {}

    const Value& Data() const { return m_data; }

private:
    Value m_data;
};
using QVxCellBooleanEditorData = QVxCellValueEditorData<bool>;
using QVxCellColorEditorData = QVxCellValueEditorData<JOxColor>;
using QVxLineTypeEditorData = QVxCellValueEditorData<uint32_t>; // the id
using QVxLineWeightEditorData = QVxCellValueEditorData<double>; // centimetres

// Tells the list that the value in one of its editors has changed.
void NotifyCellChanged(const CWnd& editor, const ZOxListCellEditorData& data);

class QVxCellButtonEditor : public CButton, public ZOxListCellEditor
{
    DECLARE_MESSAGE_MAP()

public:
    QVxCellButtonEditor() : ZOxListCellEditor(this) { SingleClickActivate(true); }

    using CButton::IsWindowVisible;
    using CButton::SetFocus;

    BOOL Create(const RECT& cell, CWnd* list, UINT id);
    void DrawItem(DRAWITEMSTRUCT* draw) override;

protected:
    virtual void DoDrawItem(CDC& dc, const CRect& rect, bool isPressed) = 0; // on a cleared background
    virtual void OnClicked() = 0;
};

class QVxCellToggleEditor : public QVxCellButtonEditor
{
public:
    void SetEditState(bool state) { m_editState = state; }
    void SetDisplayState(bool state) { m_displayState = state; }

    void Display(CDC* dc, const RECT& rect) override { DrawState(*dc, rect, m_displayState); }

    // --- For other modules
    bool GetEditState() const { return m_editState; }

protected:
    void DoDrawItem(CDC& dc, const CRect& rect, bool isPressed) override;
    void OnClicked() override;

private:
    virtual void DrawState(CDC& dc, const CRect& rect, bool state) = 0;

    bool m_editState = false;
    bool m_displayState = false;
};

class QVxCellCheckBoxEditor : public QVxCellToggleEditor
{
private:
    void DrawState(CDC& dc, const CRect& rect, bool state) override;
};

class QVxCellPictureEditor : public QVxCellToggleEditor
{
protected:
    QVxCellPictureEditor(UINT on, UINT off) : m_on(on), m_off(off) {}

private:
    void DrawState(CDC& dc, const CRect& rect, bool state) override;

    const QojMaskedBitmap m_on, m_off;
};

class QVxCellVisibilityEditor : public QVxCellPictureEditor
{
public:
    QVxCellVisibilityEditor();
};

class QVxCellPlotNoPlotEditor : public QVxCellPictureEditor
{
public:
    QVxCellPlotNoPlotEditor();
};

class QVxCellColorEditor : public QVxCellButtonEditor
{
public:
    void SetEditColor(const JOxColor& color) { m_editColor = color; }
    void SetDisplayColor(const JOxColor& color) { m_displayColor = color; }

    void Display(CDC* dc, const RECT& rect) override;

    // --- For other modules
    const JOxColor& GetEditColor() const { return m_editColor; }
    const JOxColor& GetDisplayColor() const { return m_displayColor; }

protected:
    void DoDrawItem(CDC& dc, const CRect& rect, bool isPressed) override;
    void OnClicked() override;
    virtual void SelectFromColorDialog();

private:
    JOxColor m_editColor{1, 1, 1, 1};
    JOxColor m_displayColor{1, 1, 1, 1};
};
