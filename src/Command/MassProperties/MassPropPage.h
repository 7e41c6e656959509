// The page on which the user reads what a part, an assembly or a component weighs, chooses its material, and gives it a
// mass and a volume of his own.
//
// It shows what was computed last. Update computes anew, with what the user tries on the page; OK turns that into
// requests of the property sheet.
#pragma once

#include "Command/MassProperties/MassPropUnitsFormatter.h"
#include "Command/MassProperties/MomentStuffDlg.h"
#include "Control/Common/CheckComboBox.h"
#include "MFC/ToolTipCtrl.h"
#include "QvSrv/MassProperties/MassPropRequests.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

class QVxMassPropPage : public ZOxExtendPropPage
{
    DECLARE_DYNAMIC(QVxMassPropPage)
    DECLARE_MESSAGE_MAP()

public:
    QVxMassPropPage(ZOxSceneDoc* document, bool isMaterialEditable, bool areOverridesAllowed);

    ZOxSceneDoc* GetDoc() const; // of what is measured
    bool IsAssemblyComp() const;

    // --- What is measured
    virtual JAxResult GetMassProps(const VYxMassPropRequestor& requestor, bool accumulates) = 0;
    virtual TQuRef<KYxComponentInstance> GetCompDef() const = 0; // empty: a document
    virtual CString GetClipboardHeader() const;
    virtual bool IsMassPropAvailable(const VYxMassPropRequestor& requestor) const = 0; // without computing
    virtual bool IsOccModifiedByFeature() const { return false; }                      // of the assembly
    virtual bool MeasuresSolids() const { return false; }                              // those that the user chooses

    // --- What the user changes
    virtual void CommitToMaterial() {}
    virtual void CommitToOverrideMassVolume();
    virtual void RevertMassVolume(bool revertsMass, bool revertsVolume); // at once
    virtual uint8_t GetMassVolumeOverrides() const { return 0; }         // VYxMassPropState::Mass and Volume

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnApply() override;
    void OnApplied() override;
    void OnCancel() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    // --- Computing and showing
    // Runs one request, and adds its values to those of the page. Without the flag only those that the user has given.
    JAxResult GetMassProps(const SmartPtr<QVxMassPropsRequest>& request, const VYxMassPropRequestor& requestor,
                           bool accumulates);
    VYxMassPropRequestor MakeRequestor(int accuracyLevel, uint16_t properties,
                                       VYxMassPropRequestor::EMethod method) const; // with what is tried
    // Without properties it only shows again what it has. With the flag, values that are out of date aren't shown.
    void LoadMassProps(int accuracyLevel, uint16_t properties, VYxMassPropRequestor::EMethod method, bool onlyUpToDate);
    void UpdateMassProps();
    bool IsUpToDate() const;
    bool HasOtherDensity() const;
    void ShowAdjusted(bool isOn, VYxMassPropState::EValid kind);
    int GetCurAccuracy() const; // from 1
    void SetCurAccuracy(int level);
    void CreateOutputMassProps(VYxMassPropState& state) const; // with what the boxes add
    void CreateOutputStrings(const VYxMassPropState& state);
    void SetTensorValues();
    void AdjustUI();
    void ShowSolidsTip(); // all that is chosen, which the box may be too small for

    void InitMaterial();
    void InitSolids();
    void InitDialogControls();

    // --- Trials: what the user has typed or chosen, and hasn't applied
    void SetTrialMass();
    void SetTrialVolume();
    void SetTrialMaterial(int index); // in the list; the other pages of the sheet follow
    bool TryMaterial(int index);
    TQuRef<ZOxMaterialStyle> FindMaterial(int index) const;
    TQuRef<ZOxMaterialStyle> GetStoredMaterial() const; // may be empty
    void ClearTrials();                                 // of mass and volume
    void ForgetTrials();
    void NoteWritten(int controlId);
    void OnValueEdited(UINT indicatorId);
    // What the user has typed stays in its field until the values are computed with it, and as long as it is wrong.
    bool HasUncomputedText(int controlId) const;
    bool CheckTypedValues(); // tells the user what is wrong
    SmartPtr<ZOxChangeRequest> MakeOverrideRequest(double mass, double volume) const;
    // To a component that has no document of its own; empty otherwise.
    YAZxPassiveOccPath GetOverridePath() const;

    // --- Looks
    void DrawIndicatorBitmap(CDC& dc, UINT controlId, UINT bitmapId);
    void InvalidateIndicatorBitmap(UINT controlId);
    void DisplayWarningAsterisks(bool show);
    void ChangeInertiaDisplay(UINT radioId, QVxMomentStuffDlg& shown, QVxMomentStuffDlg& hidden,
                              QVxMomentStuffDlg& alsoHidden);
    void ResizeDlg(); // without the list of solids

    // --- Messages
    void OnPaint();
    void MaterialChanged();
    void AccuracyChanged();
    void MassChanged();
    void VolumeChanged();
    void DisplayPrincipalInertia();
    void DisplayXYZInertia();
    void DisplayGlobalCoordInertia();
    void WriteToClipboard();
    void UseCosmeticWeldsChanged();
    void UseQTYOverridesChanged();
    void SolidChanged();
    LRESULT OnQuerySiblings(WPARAM wParam, LPARAM lParam);

    struct Trial
    {
        bool isEdited = false;
        VYxMassPropRequestor::EMode mode = VYxMassPropRequestor::AsStored;
        double value = 0;
    };
    // A field as the page has written it. Whoever types that text again has edited nothing.
    struct Written
    {
        CString text;
        Trial trial;
        VYxMassPropState::EStatus status{};
    };

    static constexpr uint32_t kWholePart = 0; // among the ids of solids

    ZOxSceneDoc* m_document;
    VYxMassPropState m_state; // as computed, or as the user has typed it
    CComboBox m_materialBox;
    CComboBox m_accuracyBox;
    QVxCheckComboBox m_solidsBox;
    CToolTipCtrl m_solidsTip;
    QVxMomentStuffDlg m_principalPanel, m_xyzPanel, m_globalPanel;
    double m_density = 0;
    const bool m_isMaterialEditable;
    bool m_areOverridesAllowed;
    BOOL m_includesCosmeticWelds = FALSE, m_usesQuantityOverrides = FALSE;
    QVxMassPropUnitsFormatter m_formatter;

    bool m_isMaterialTried = false;
    double m_trialDensity = 1;
    Trial m_massTrial, m_volumeTrial;
    Written m_writtenMass, m_writtenVolume;

    ZOxExtendPropSheet* m_sheet = nullptr; // that collects the requests
    PkGeMatrix3d m_transform;              // of the axes along which places and moments are told
    bool m_canCalculate = true, m_lacksFiles = false;
    std::vector<uint32_t> m_selection; // the solids that are measured
    int m_panelTop;                    // in dialog units
    std::vector<uint32_t> m_entryIds;  // the solid of each entry of the list
    int m_accuracySelection = -1;

    // While the page writes into its fields: that is no edit.
    bool m_isShowing = false;
};
