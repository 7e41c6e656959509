// The sheet of the styles by which texts and geometry are marked on the faces of parts.
#pragma once

#include "Control/Picker/LineStyleComboBox.h"
#include "Control/Styles/CheckedEdit.h"
#include "Control/Styles/StyleSizeCombo.h"
#include "Control/Styles/SubStyleSheet.h"
#include "QiKy/MarkingStyle.h"
#include "WJ/ColorByLayerButton.h"

class QVxLayerNameEdit : public QVxCheckedEdit
{
public:
    // Returns the message that tells what is wrong, or an empty string for a valid name.
    CString FindFault() const override;
};

// Show has to come before Store, which takes the mode, the stroke flag and the font from members
// that Show sets.
class QVxEditMarkingsPage : public QVxSubStylePage
{
public:
    explicit QVxEditMarkingsPage(ZOxSceneDoc* document);

    bool Show(const KYxMarkingStyleData& data);
    // Changes data in place: a disabled back layer leaves its values as they are, so data should
    // hold those of the style already.
    void Store(KYxMarkingStyleData& data) const;
    bool UpdateStyleData(bool isFinal) override;
    void OnRefreshDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    bool IsEdit(UINT id, UINT notification) const override;

private:
    // The controls of one side, alike for both, so that Show and Store can treat front and back in
    // one loop.
    struct Layer
    {
        explicit Layer(ZOxSceneDoc* document) : lineType(document, QVxLineStyleComboBox::NoByLayer) {}

        QVxLayerNameEdit name;
        QVxColorBgFillButton color{QVxColorByLayerButton::OnlyColors};
        QVxLineStyleComboBox lineType;
        QVxStyleSizeCombo lineWeight;
    };

    void OfferLineWeights();
    void EnableBackLayer(bool enable);
    void EnableControls(); // that the choices need

    ZOxSceneDoc* const m_document;
    Layer m_front, m_back;
    CComboBox m_font;
    CString m_fontName; // also one that the list lacks
    // Copies of the radio buttons' state, by which IsEdit tells a new choice from a click on the
    // present one.
    bool m_isThrough = false, m_isStroke = false;
};

class QVxEditMarkingsSheet : public QVxSubStyleSheet<KYxMarkingStyle, QVxEditMarkingsPage>
{
public:
    explicit QVxEditMarkingsSheet(ZOxSceneDoc* document) : QVxSubStyleSheet(document) {}

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override;
};
