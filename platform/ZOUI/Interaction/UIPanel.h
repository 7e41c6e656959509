// The panel of an interactor, whose controls stand for its inputs: an item that is called like an input shows it and
// changes it. An item "Name:1" stands for the second value of a modifier.
#pragma once

#include "Pravik/Dialog.h"
#include "ZOUI/Interaction/Input.h"

class WAxModifier;
class WAxUIPanel;

// A part of a panel that looks after controls of its own.
class WAxUISubPanel
{
public:
    virtual ~WAxUISubPanel() = default;
    virtual int OnInitChildControl(JEVxWndContainer* container, JEVxWnd* control) = 0; // 1: it is this part's
};

class WAxUIPanel : public JEVxDialog, public WAxInputView
{
    DECLARE_MESSAGE_MAP()

public:
    WAxUIPanel(WAxInteractor* interactor, std::wstring name, UINT templateId);
    ~WAxUIPanel() override;

    WAxInteractor* Interactor() const { return m_interactor; }

    // --- Which control shows what; null when nothing does.
    virtual WAxInput* FindBindingInput(const JEVxWnd* control, uint32_t* dimension = nullptr) const;
    virtual JEVxWnd* FindBindingControl(const WAxInput* input, uint32_t dimension = 0) const;
    void FollowFocus(const WAxModifier& modifier); // to the field of its active dimension, if the user works here
    void Bind(WAxInput* input, uint32_t dimension, JEVxWnd* control);

    const std::vector<WAxUISubPanel*>& GetSubPanels() const { return m_parts; }

    virtual void OnUIInitialUpdated(WAxInput& /*input*/) {} // all its controls are there
    virtual void OnUIDisconnect(WAxInput& /*input*/) {}     // they go, or the input does

    // --- Of the view
    EType GetType() const override { return PanelView; }
    void OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args) override;
    void OnDisconnect(WAxInput& input) override;

    // --- Of the dialog
    BOOL OnInitDialog() override;
    bool ShouldEnableOKApply() override;
    void OnApply() override;
    void OnItemChanged(JEVxWnd& item, UINT code) override;
    void OnDestroy();

    // --- For other modules
    void AddSubPanel(WAxUISubPanel* part) { m_parts.push_back(part); } // not owned

protected:
    void Show(WAxInput& input, uint32_t dimension, JEVxWnd& control, const WAxEventArgs& args);
    bool IsShowing() const { return m_isShowing; } // the controls are being brought up to date

    void OnOK() override;
    void OnCancel() override;

private:
    struct Binding
    {
        WAxInput* input;
        uint32_t dimension;
        JEVxWnd* control;
    };

    void OnSelectButton(NMHDR* header, LRESULT* result);
    void Disconnect();

    WAxInteractor* m_interactor;
    std::vector<Binding> m_bindings;
    std::vector<WAxUISubPanel*> m_parts;
    bool m_isShowing = false;
};
