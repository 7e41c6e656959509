// Values of dimensions that are typed in place.
#include "Areas.h"
#include "Control/Dimension/DimensionEditCmd.h"
#include "Control/Dimension/EditDimTarget.h"
#include "JAxShared/TextCommand.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_dimensionCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxDimensionEditCmd>(document));
});

// Gives the command that is running one more listener, which handles the dimensions while the
// command goes on with its own work.
class DimensionTargetTextCommand : public JAxTextCommand
{
public:
    DimensionTargetTextCommand()
        : JAxTextCommand(L"EditDimensionsHere", L"From now on the running command lets dimensions be edited beside its "
                                                L"own work: a double-click on the selected one opens its dialog.")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // The command is looked up in the document that is active, which need not be the one that
        // is edited, as when a part is edited inside an assembly.
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        ZOxCommand* command = document ? document->UI()->GetActiveCommand() : nullptr;
        if (!command)
            return L"No command is running.";
        m_target = std::make_unique<QVxEditDimTarget>();
        command->AddListener(m_target.get(), true);
        return {};
    }

private:
    // AddListener gets a raw pointer, so the target has to live on after Execute returns. This
    // object is static and holds one target at a time.
    std::unique_ptr<YUxEventTarget> m_target;
} s_dimensionTargetTextCommand;
} // namespace
