// The base of the dialogs of analyses, which stay open beside the view. Each writes what the user enters into the data
// at once; the command's state stores that on Apply or OK.
#pragma once

#include "QvSrv/Analysis/AnalysisData.h"
#include "WJ/Dialog.h"

#include <memory>
#include <vector>

class QVxATCmdState;
class QVxSelectButton;
class QVxSelectButtonSyncronizer;

class QVxATDialog : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr UINT kSelectionChanged = 0xD29; // message: OK and Apply may be something else now

    QVxATDialog(UINT templateId, CCmdTarget* owner);

    virtual BOOL CreateDlg(); // over the main window
    BOOL OnInitDialog() override;

    QVxATCmdState* GetOwner() const { return m_owner; }
    bool IsModified() const { return m_isModified; } // since the last Apply
    void SetModified(bool isModified) { m_isModified = isModified; }
    virtual UINT GetApplyButton() const = 0;
    virtual void SetSliceOffset(double) {} // of a cross section, when its plane is dragged

protected:
    void PostApply(); // after the current message

private:
    QVxATCmdState* m_owner; // null when it is none
    bool m_isModified = true;
    UINT m_templateId;
};

// A dialog with the controls that tell what is analysed: all bodies, or picked faces, bodies or groups. It has a name,
// a slider for the fineness of the mesh, and Apply too, and sees to all of them. A derived dialog has its own values.
class QVxATScopeDialog : public QVxATDialog
{
    DECLARE_MESSAGE_MAP()

public:
    struct Controls
    {
        UINT name, allBodies, faces, bodies, groups, select, facetLength, apply;
    };

    QVxATScopeDialog(UINT templateId, CCmdTarget* owner, QVxATData& data, const Controls& controls);
    ~QVxATScopeDialog() override;

    BOOL OnInitDialog() override; // fills the controls from the data
    void OnOK() override;         // unless a value is wrong
    UINT GetApplyButton() const override { return m_controls.apply; }

protected:
    virtual bool IsComplete() const { return true; } // besides what is analysed, everything is there
    virtual bool ReadValues() { return true; }       // false: the user has been told what is wrong
    virtual void OnScopeChanged() {}                 // by the user
    virtual uint32_t GetFaceKinds() const;           // that can be picked, see QIxFaceFilter

    QVxATData& GetData() const { return m_data; }
    bool HasScope() const; // something is picked, or all bodies are meant
    void OnValueChanged(); // by the user: can be applied now
    virtual void UpdateButtons();
    virtual void OnApply();

    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override { return m_commands; }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    LRESULT OnSelectionChanged(WPARAM, LPARAM);

private:
    void InitScope();
    void EnablePicking(bool isEnabled);
    void OnAllBodies();
    void ChoosePicks(UINT radio); // faces, bodies or groups

    QVxATData& m_data;
    const Controls m_controls;
    std::vector<QVxDialogContextualCommandPair> m_commands;
    std::unique_ptr<QVxSelectButton> m_select;
    std::unique_ptr<QVxSelectButtonSyncronizer> m_synchronizer;
    bool m_isReady = false; // the controls show the data
};
