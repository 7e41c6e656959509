// The page of a document's settings for modeling in it.
#pragma once

#include "Control/Common/DialogFields.h"
#include "Control/DocumentSettings/SettingEdit.h"
#include "Control/ValueEntry/NameStringEditCtrl.h"
#include "QvSrv/Document/ModelingPageReq.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

// Holds the edited settings as long as the page lives. The controls are tied to its members by
// reference, so those members must not be moved or replaced by others while the page exists.
class QVxModelingPage : public QVxDialogWithFields<ZOxExtendPropPage>
{
    DECLARE_MESSAGE_MAP()

public:
    QVxModelingPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    BOOL OnInitDialog() override;
    BOOL OnApply() override;

protected:
    void OnFieldChanged(UINT id) override;

private:
    using Edit = QVxSettingEdit<QVxRealEditCtrl>;
    enum class Layout
    {
        Part,
        PartAlone, // there are no assemblies
        Assembly,
    };

    void AddValue(UINT id, Edit& edit, std::wstring& setting);
    void AddName(UINT id, QVxNameStringEditCtrl& edit, std::wstring& name);
    void HideControls(std::initializer_list<int> ids);
    void OnInitDialogPosition(Layout layout); // rows of hidden options give their room away
    // In pixels; a negative value moves the control down.
    void MoveWindowDelta(int id, int up);
    void OnChangeHoleDiameterOption();
    void OnCheckUpdateLegacyHoles();
    void OnUCSSettings();
    void OnMakeComponents();

    ZOxSceneDoc* m_document;
    ZOxExtendPropSheet* m_sheet;
    // Must be declared before m_wasAdaptive and m_holeDiameter, which are initialized from it in
    // this order.
    QVxModelingPageData m_data;
    const bool m_isPart;
    // As it was at construction; OnApply compares it with the present choice.
    const bool m_wasAdaptive;
    int32_t m_holeDiameter; // that the user has agreed to
    // Kept apart from m_data, as it is read and applied through the flat pattern utility.
    bool m_isUpdateDeferred = false;
    Edit m_snapDistance, m_snapAngle, m_viewWidth, m_viewHeight;
    QVxNameStringEditCtrl m_solidName, m_surfaceName;
};
