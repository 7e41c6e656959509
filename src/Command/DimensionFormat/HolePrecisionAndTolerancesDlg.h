// The precision and the tolerances of the notes of holes and slots, for one of their types. Only the values that the
// type has are seen, unless the user wants all.
#pragma once

#include "Command/DimensionFormat/NotePrecisionDlg.h"
#include "Ze/Annotation/HoleNoteState.h"

class QVxTypedNotePrecisionDlg : public QVxNotePrecisionDlg
{
public:
    struct Switches // that both kinds of notes have
    {
        ZExNoteSetting useTolerance;
        UINT partTolerance, showAll;
    };

    BOOL OnInitDialog() override;

protected:
    QVxTypedNotePrecisionDlg(const Layout& layout, const Switches& switches, const TQuRef<ZExHoleNoteState>& note,
                             QVxDimStylesData& data, ZOxSceneDoc* document, CCmdTarget* notifyTarget, CWnd* parent,
                             bool& isExpanded, bool& showsAll);

    virtual bool HasValue(ZExNoteValue value) const = 0; // the type of the note

    const TQuRef<ZExHoleNoteState>& GetNote() const { return m_note; }
    double GetSize(ZExNoteValue value) const override { return m_note ? m_note->GetSize(value) : 0; }
    bool IsToleranceFixed(const Row& row) const override;
    bool IsUsed(const Row& row) const override { return m_showsAll || HasValue(row.value); }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    void OnUsePartTolerance();
    void OnShowAllParameters();

    const Switches& m_switches;
    const TQuRef<ZExHoleNoteState> m_note;
    bool& m_showsAll;
};

class QVxHolePrecisionAndTolerancesDlg : public QVxTypedNotePrecisionDlg
{
public:
    QVxHolePrecisionAndTolerancesDlg(const TQuRef<ZExHoleNoteState>& note, QVxDimStylesData& data,
                                     ZOxSceneDoc* document, CCmdTarget* notifyTarget, ZExDimStyle::eHoleType type,
                                     CWnd* parent);

    void SetHoleType(ZExDimStyle::eHoleType type) { m_type = type; } // before the dialog opens

protected:
    int GetNoteType() const override { return m_type; }
    KYxUnitPtr GetLinearUnits() const override;
    KYxUnitPtr GetAngularUnits() const override;
    bool HasValue(ZExNoteValue value) const override;

private:
    bool Is3DA() const;                                 // annotations of the document are in the model
    TQuRef<ZEx3daHoleNoteState> GetUnitsOfPart() const; // empty: those of the style count

    ZExDimStyle::eHoleType m_type;
    static bool s_bIsExpanded, s_bShowAllParameters;
};

class QVxSlotPrecisionAndTolerancesDlg : public QVxTypedNotePrecisionDlg
{
public:
    QVxSlotPrecisionAndTolerancesDlg(const TQuRef<ZExHoleNoteState>& note, QVxDimStylesData& data,
                                     ZOxSceneDoc* document, CCmdTarget* notifyTarget, ZExDimStyle::eSlotType type,
                                     CWnd* parent);

    void SetSlotType(ZExDimStyle::eSlotType type) { m_type = type; } // before the dialog opens

protected:
    int GetNoteType() const override { return m_type; }
    bool HasValue(ZExNoteValue value) const override;

private:
    ZExDimStyle::eSlotType m_type;
    static bool s_bIsExpanded, s_bShowAllParameters;
};
