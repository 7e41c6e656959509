/*
 * Runs an analysis command on data that the command owns and its state only borrows. The data must
 * be set before OnActivate, which passes the pointer to the state and then starts it; OnTerminate
 * goes the opposite way. Filters and selection sets come from the state's current picking step. A
 * separate update handler decides when the menu commands are available.
 */
#include "Command/Analysis/AnalysisCmd.h"

#include "Command/Analysis/Resources.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

BEGIN_MESSAGE_MAP(QVxATBaseCmd, ZOxDocStateCmd)
END_MESSAGE_MAP()

QVxATBaseCmd::QVxATBaseCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

QVxATBaseCmd::~QVxATBaseCmd() = default;

ZOxSelectionFilter* QVxATBaseCmd::GetSelectionFilter()
{
    const QVxSelectorState* picking = m_state.GetCurrentPicking();
    return picking ? picking->GetFilter() : nullptr;
}

SmartPtr<ZOxSelectionSet> QVxATBaseCmd::GetSelectionSet()
{
    const QVxSelectorState* picking = m_state.GetCurrentPicking();
    return picking ? picking->GetSelectionSet() : nullptr;
}

void QVxATBaseCmd::SetData(std::unique_ptr<QVxATData> data)
{
    m_data = std::move(data);
}

void QVxATBaseCmd::StartNew(std::unique_ptr<QVxATData> data, bool init)
{
    // Without init the values already in the data stay; the name is made anew in both cases.
    if (init)
        data->InitFromDocument(GetDocument());
    data->SetName(QVxATCommon::CreateName(GetDocument(), data->GetATType()));
    SetData(std::move(data));
    // The qualified call skips an override in a derived class, so such an override can itself call
    // StartNew without recursion.
    QVxATBaseCmd::OnActivate();
}

void QVxATBaseCmd::OnActivate()
{
    // The state needs its data before the base class activates the command.
    m_state.SetData(m_data.get());
    ZOxDocStateCmd::OnActivate();
}

void QVxATBaseCmd::OnTerminate(int64_t reason)
{
    // The state lets go of the pointer before the data is freed.
    m_state.SetData(nullptr);
    m_data.reset();
    ZOxDocStateCmd::OnTerminate(reason);
}

void QVxATBaseCmd::OnUpdateAnalysisCmd(CCmdUI* ui)
{
    ZOxSceneDoc* document = GetDocument();
    const bool isSection = ui->m_nID == ID_CROSS_SECTION_ANALYSIS, isCurvature = ui->m_nID == ID_CURVATURE_ANALYSIS;
    if (!document)
        return ui->Enable(false);
    // Here the faces decide, and for curvature wires will do as well: with one wire and no face,
    // curvature is enabled and the rest are not. A section never is.
    if (QVxATCommon::IsInCE(document)) {
        const bool hasGeometry = !QVxATCommon::GetCEAllFaces(document).empty() ||
                                 (isCurvature && !QVxATCommon::GetCEAllWires(document).empty());
        return ui->Enable(hasGeometry && !isSection);
    }

    using Context = ZOxSceneDoc::ECommandContext;
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    const bool isTSpline = QVxATCommon::IsInTSpline(document);
    // The test for a part precedes the use of its bodies. With isTSpline set, section and
    // curvature are off and the others need no solid body; otherwise the part must have at least
    // one.
    if ((isSection && QVxATCommon::IsInCRE(document)) || !part ||
        std::ranges::any_of(
            std::array{Context::Sketch, Context::Sketch3d, Context::RepairEnvironment, Context::SurfaceRepair},
            [&](Context context) { return document->FindActiveContext(context) != nullptr; }) ||
        (isTSpline ? isSection || isCurvature : part->GetSolidModelerBodies().empty()))
        return ui->Enable(false);
    OnUpdateCommand(ui);
}
