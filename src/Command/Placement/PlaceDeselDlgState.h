// The step of a command that places members of a family: owns the dialog in which the user chooses one. The command
// derives from it, gives it the family, and places what was chosen:
//
//     class PlaceState : public QVxPlaceDeselDlgState
//     {
//         void ResetComponentPreview(int row, bool isFileChosen) override; // another member is to be shown
//         ZOxState* GetStepInView(ZOxState* finished) override;            // where the user clicks a place
//         bool CloseAfterPlace() override;
//     };
#pragma once

#include "Command/Placement/PlaceDeselDlgData.h"
#include "Control/Common/DialogState.h"

class QVxPlaceDeselDlg;

class QVxPlaceDeselDlgState : public QVxDialogState
{
public:
    QVxPlaceDeselDlgState();
    ~QVxPlaceDeselDlgState() override;

    QVxPlaceDeselDlgData* DeselPlaceData() const { return m_data.get(); }
    void SetComponent(const TQuRef<KYxComponent>& component) { m_data->SetComponent(component); } // of the family

    // The step couldn't ask anything: there is no family, or its table is missing or faulty.
    void SetFinished(bool isFinished) { m_isFinished = isFinished; }
    // After an answer the command goes on behind this step. Otherwise it ends.
    void SetReActivate(bool use) { m_usesReActivate = use; }

    // --- For the command
    virtual bool EmptyAssembly() { return false; } // OK places the first component then, at the origin
    virtual void PlaceComponent() { UpdateUI(); }  // on OK, in an empty assembly
    virtual bool CloseAfterPlace() = 0;            // asked afterwards
    virtual void InitiateNewRowSelect(bool isChosen);
    virtual bool PreviewMatchesRow();
    // Another member is to be shown, or the same with other values.
    virtual void ResetComponentPreview(int /*row*/, bool /*isFileChosen*/) {}
    virtual bool PrepareToPlace(bool showWarnings); // false: what was typed can't be placed

    // --- The dialog; without one nothing happens
    QVxPlaceDeselDlg* GetMemberDialog() const;
    void UpdateUI();

    void OnTerminate(int64_t reason) override;

    // --- For other modules
    bool IsFinished() const { return m_isFinished; }
    bool IsModal() const { return m_isModal; }
    void SetModal(bool isModal) { m_isModal = isModal; }
    bool UseReActivate() const { return m_usesReActivate; }
    void SelectRowInTable(int row);
    void SetFocusToDialog();

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;
    void OnModelChanged() override; // undo may have taken members away

private:
    std::unique_ptr<QVxPlaceDeselDlgData> m_data = std::make_unique<QVxPlaceDeselDlgData>();
    std::shared_ptr<const void> m_keeper; // of the family's document, while the dialog is open
    bool m_isFinished = false;
    bool m_isModal = false;
    bool m_usesReActivate = false;
};
