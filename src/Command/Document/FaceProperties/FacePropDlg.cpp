/*
 * Offers the appearances for the selected faces in a combo box and sends the chosen one as a
 * change request. FillAppearances puts the special choices in front of the ordinary ones and notes
 * in m_keys which key each shown text stands for; OnOK translates the chosen text back through the
 * same map. The faces aren't handed in but read from the active document's pre-selection, both on
 * filling and on OK, so that set must keep its content while the dialog is open.
 */
#include "Command/Document/FaceProperties/FacePropDlg.h"

#include "Command/Document/FaceProperties/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/Resources.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "Util/StandardUIUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxFacePropDlg, QVxDialog)
ON_WM_SHOWWINDOW()
END_MESSAGE_MAP()

namespace {

std::vector<SmartPtr<QIxFaceSelection>> GetSelectedFaces()
{
    std::vector<SmartPtr<QIxFaceSelection>> faces;
    // Anything selected that isn't a face is passed over.
    for (const SmartPtr<ZOxSelection>& each : KAxDocUtil::GetActiveDocument()->GetPreSelectionSet()->GetSelections())
        if (const auto face = DynamicCast<QIxFaceSelection>(each))
            faces.push_back(face);
    return faces;
}

// What all the faces have of their own. None when they differ; an empty one when none of them has any.
std::optional<std::wstring> FindCommonAppearance(const std::vector<SmartPtr<QIxFaceSelection>>& faces)
{
    std::optional<std::wstring> common;
    for (const SmartPtr<QIxFaceSelection>& face : faces) {
        YIxFFColorData data;
        YIxFFColorUtil::GetFFColorData(face->Face(), YIxColorInfo::OfFace, data);
        // With "Red" and "Red" the result is "Red". With "Red" and an empty name the faces differ,
        // and there is none. No faces at all give none, too.
        if (common && *common != data.styleName)
            return std::nullopt;
        common = data.styleName;
    }
    return common;
}

} // namespace

QVxFacePropDlg::QVxFacePropDlg(ZOxSceneDoc* document, CWnd* parent)
    : QVxDialog(IDD_FACE_PROPERTIES, nullptr, parent), m_document(document)
{
}

void QVxFacePropDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_FACE_APPEARANCE, m_appearances);
}

void QVxFacePropDlg::OnShowWindow(BOOL show, UINT status)
{
    QVxDialog::OnShowWindow(show, status);
    if (show) {
        m_appearances.EnableWindow(true);
        m_appearances.SetFocus();
    }
}

BOOL QVxFacePropDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    FillAppearances();
    return true;
}

void QVxFacePropDlg::FillAppearances()
{
    const std::vector<SmartPtr<QIxFaceSelection>> faces = GetSelectedFaces();
    const auto isOf = [&](KUx::BodyType type) {
        return std::ranges::any_of(faces, [&](const auto& face) { return face->GetBodyNode()->GetType() == type; });
    };
    const auto add = [this](uint32_t message, const wchar_t* key) {
        const std::wstring text = JAxUtil::LoadJAxMessage(message);
        m_keys[text] = key;
        m_appearances.AddString(text);
    };
    // A selection with both kinds gets neither the choice for parts nor the one for surfaces,
    // since each would suit only some of the faces.
    const bool areSolid = isOf(KUx::SolidBody), areSurfaces = isOf(KUx::SurfaceBody);
    m_appearances.ResetContent();
    add(MSG_QV_AS_BODY, YIxFFColorUtil::kAsBody);
    if (areSolid && !areSurfaces)
        add(MSG_QV_AS_PART, YIxFFColorUtil::kAsPart);
    if (areSurfaces && !areSolid)
        add(MSG_QV_AS_SURFACE, YIxFFColorUtil::kAsSurface);
    // The empty key equals what FindCommonAppearance gives for faces without an appearance of
    // their own, so this entry is preselected for them.
    add(MSG_QV_AS_FEATURE, L"");
    QVxStandardUIUtil::InitAppearancesCombo(&m_appearances, m_document);

    const std::optional<std::wstring> common = FindCommonAppearance(faces);
    if (!common)
        return;
    std::wstring text = *common;
    if (text.ends_with(YIxFFColorUtil::kTurned)) { // it stands in the list without that, and keeps it
        // The + 1 makes up for the terminating zero that std::size counts in a character array.
        // With a suffix of 3 characters, a text of 10 is cut to 10 - 4 + 1 = 7.
        text.resize(text.size() - std::size(YIxFFColorUtil::kTurned) + 1);
        // If the user leaves this entry chosen, OnOK sends the full name again, suffix included.
        m_keys[text] = *common;
    }
    // Finds the shown text for a special key. An ordinary name isn't in the map and is looked for
    // as it is.
    for (const auto& [shown, key] : m_keys)
        if (key == *common)
            text = shown;
    // A text that isn't in the list gives CB_ERR, and SetCurSel then leaves nothing selected.
    m_appearances.SetCurSel(m_appearances.FindStringExact(-1, text));
}

void QVxFacePropDlg::OnOK()
{
    // The choice is read before the base class ends the dialog.
    const int chosen = m_appearances.GetCurSel();
    CString text;
    if (chosen != CB_ERR)
        m_appearances.GetLBText(chosen, text);
    QVxDialog::OnOK();

    std::vector<VYxFACE> faces;
    for (const SmartPtr<QIxFaceSelection>& face : GetSelectedFaces())
        faces.push_back(face->Face());
    // Faces that differ start without a choice. If the user makes none, OK leaves them as they
    // are.
    if (chosen == CB_ERR || faces.empty())
        return;
    // Only special choices and turned appearances are in the map; other texts are themselves the
    // names to send.
    const auto key = m_keys.find(std::wstring(text));
    const SmartPtr<ZOxCompositChangeRequest> request = QVxCompositeRequests::CreateFacePropCompositeRequest();
    request->AddRequest(MakeCounted<QVxFaceColorReq>(key == m_keys.end() ? std::wstring(text) : key->second, faces));
    m_document->ProcessChangeRequest(*request);
}
