/*
 * Declares the dialog that edits the density and scale held by the command's state and has that
 * state preview or apply them.
 */
#pragma once

#include "Command/Analysis/CombSliders.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxModifyCurvatureCmdState;

class QVxModifyCurvatureDialog : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxModifyCurvatureDialog(QVxModifyCurvatureCmdState& state);

    BOOL OnInitDialog() override;
    void StayOpen() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

private:
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnApply();
    void EnableButtons(bool areEnabled);

    /* Only referred to, so the state must outlive the dialog. It holds the values that the sliders
       change. */
    QVxModifyCurvatureCmdState& m_state;
    QVxCombSliders m_sliders;
    QojBitmapStatic m_densityPicture, m_scalePicture;
};
