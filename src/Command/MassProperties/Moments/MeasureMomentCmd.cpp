/*
 * Runs the measurement of a section while a sketch is being edited. The command makes its
 * execution context, which holds the moment data, at the first request and then hands out the same
 * one. Its state finds the profile utility in the document on activation and brackets the run with
 * Begin and End.
 */
#include "Command/MassProperties/Moments/MeasureMomentCmd.h"

#include "Command/MassProperties/Moments/Resources.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Sketch/ProfileInterfaces.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxMeasureMomentCmd, ZOxDocStateCmd)
ON_COMMAND(ID_MEASURE_SECTION, OnCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_SECTION, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxMeasureMomentCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocStateCmd::OnUpdateCommand(ui);
    const QVxCommandCtx* sketch = GetDocument()->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false);
    // The base class decides first; this can only take the permission away.
    if (!sketch || !sketch->IsEditing())
        ui->Enable(false);
}

YUxExecutionContext* QVxMeasureMomentCmd::GetExecutionContext()
{
    if (!m_executionContext)
        m_executionContext = std::make_unique<QVxMomentExeCtx>(this, GetDocument());
    return m_executionContext.get();
}

YUxEventTarget* QVxMeasureMomentCmdState::OnActivate()
{
    m_profiles = GetDocument()->GetTQuDb().Interfaces().Find<QOxProfileUtil>(JAxGuidForQOxProfileUtil);
    if (m_profiles)
        m_profiles->Begin();
    return nullptr;
}

void QVxMeasureMomentCmdState::OnTerminate(int64_t)
{
    if (m_profiles)
        m_profiles->End();
    // Once cleared, GetProfileUtil gives null and a second call sends no second End.
    m_profiles = nullptr;
}
