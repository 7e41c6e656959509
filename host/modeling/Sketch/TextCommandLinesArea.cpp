// Lines of the menu that start text commands of sketches.
#include "JAxShared/TextCommand.h"
#include "Sketch/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/UIUtil.h"

namespace {
using Context = ZOxSceneDoc::ECommandContext;

class SketchTextCommandLine : public ZOxCommandSupport
{
public:
    SketchTextCommandLine(UINT id, const wchar_t* command, bool worksInSpace)
        : ZOxCommandSupport(id), m_command(command), m_worksInSpace(worksInSpace)
    {
    }

    bool ShouldEnable() const override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        const auto isEditing = [&](Context kind) { return document && document->FindActiveContext(kind); };
        return isEditing(Context::Sketch) || (m_worksInSpace && isEditing(Context::Sketch3d));
    }
    void OnCommand() override
    {
        ZOxSceneDocUI& ui = *KAxDocUtil::GetActiveDocument()->UI();
        if (!ZOxUnsavedWork::MayEndCommands(ui))
            return;
        ui.TerminateDynamicContexts();
        if (const std::wstring answer = JAxTextCommand::Run(m_command); !answer.empty())
            ZOxUIUtil::MessageBoxDummy(answer);
    }

private:
    const wchar_t* m_command;
    bool m_worksInSpace;
};

SketchTextCommandLine s_textAlongLine(ID_TEXT_ALONG_LINE, L"Along", false);
SketchTextCommandLine s_importPoints(ID_IMPORT_SKETCH_POINTS, L"Points", true);
SketchTextCommandLine s_showConstraints(ID_SHOW_SKETCH_CONSTRAINTS, L"ShowConstraints", true);
} // namespace
