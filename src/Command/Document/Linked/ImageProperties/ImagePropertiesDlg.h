// Asks what of a picture is transparent. Every choice is applied at once.
#pragma once

#include "Pravik/Button.h"
#include "QvVoObjects/OleImageNode.h"
#include "WJ/Dialog.h"

class QVxImagePropertiesDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // What the notify target hears.
    enum EChoice : UINT
    {
        ChoseOpaque = 1141,
        ChoseMaskColor = 1142,
        ChoseAlpha = 1143,
        PickColor = 1144,
    };

    QVxImagePropertiesDlg(const TQuRef<QVxOleImageNode>& image, CCmdTarget* notifyTarget);

    const TQuRef<QVxOleImageNode>& GetImage() const { return m_image; }
    void Update(); // to what the picture is now

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnOpaque() { NotifyTarget(ChoseOpaque); }
    void OnMaskColor() { NotifyTarget(ChoseMaskColor); }
    void OnAlpha() { NotifyTarget(ChoseAlpha); }
    void OnPickColor() { NotifyTarget(PickColor); }

    QojButton m_opaque, m_maskColor, m_alpha, m_pickColor;
    TQuRef<QVxOleImageNode> m_image;
};
