/*
 * Shows the transparency mode of a picture as three choices and passes each click to the notify
 * target, without changing the picture itself. Update reads the mode back from the picture, so
 * when it is called after a refused change, the old choice is shown again.
 */
#include "Command/Document/Linked/ImageProperties/ImagePropertiesDlg.h"

#include "Command/Document/Linked/ImageProperties/Resources.h"

BEGIN_MESSAGE_MAP(QVxImagePropertiesDlg, QVxDialog)
ON_BN_CLICKED(IDC_IMAGE_OPAQUE, OnOpaque)
ON_BN_CLICKED(IDC_IMAGE_MASK_COLOR, OnMaskColor)
ON_BN_CLICKED(IDC_IMAGE_ALPHA, OnAlpha)
ON_BN_CLICKED(IDC_IMAGE_PICK_COLOR, OnPickColor)
END_MESSAGE_MAP()

QVxImagePropertiesDlg::QVxImagePropertiesDlg(const TQuRef<QVxOleImageNode>& image, CCmdTarget* notifyTarget)
    : QVxDialog(IDD_IMAGE_PROPERTIES, notifyTarget), m_image(image)
{
}

BOOL QVxImagePropertiesDlg::OnInitDialog()
{
    // The base call binds the buttons through DoDataExchange, so it has to come first.
    QVxDialog::OnInitDialog();
    m_alpha.ShowWindow(m_image->GetImageProvider().HasAlpha() ? SW_SHOW : SW_HIDE);
    Update();
    for (QojButton* choice : {&m_opaque, &m_maskColor, &m_alpha})
        if (choice->GetCheck())
            choice->SetFocus(); // where the arrow keys go on
    // FALSE tells Windows to leave the focus where it was just set.
    return FALSE;
}

void QVxImagePropertiesDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_IMAGE_OPAQUE, m_opaque);
    DDX_Control(exchange, IDC_IMAGE_MASK_COLOR, m_maskColor);
    DDX_Control(exchange, IDC_IMAGE_ALPHA, m_alpha);
    DDX_Control(exchange, IDC_IMAGE_PICK_COLOR, m_pickColor);
}

void QVxImagePropertiesDlg::Update()
{
    const VOxImageNode::ETransparency mode = m_image->GetTransparencyMode();
    m_opaque.SetCheck(mode == VOxImageNode::Opaque);
    m_maskColor.SetCheck(mode == VOxImageNode::MaskColor);
    m_alpha.SetCheck(mode == VOxImageNode::Alpha);
}
