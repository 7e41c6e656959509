// A module beside the library, as the application has many: gives every document its default command, and the scenarios
// a command that runs one picking step.
#include "Areas.h"
#include "Command/Select/SelectCmd.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/AnnotationDrag/3daSetManipulators.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Selector/CmdSelectorState.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
constexpr wchar_t kPickSet[] = L"PickSelectionSet";

// The resolver is given the selector as its state, and the selector picks through the filter. The
// command owns all three, while the selection set is added to the document's manager.
class PickCmd : public ZOxDocStateCmd
{
public:
    PickCmd(ZOxSceneDoc* document, uint32_t flags, ZOxSelectionFilter filter)
        : ZOxDocStateCmd(document, true), m_filter(std::move(filter)),
          m_selector(document->GetSelectionSetMgr()->Add(kPickSet), &m_filter, flags), m_resolver(&m_selector)
    {
        const auto adjustor = std::make_shared<QVxSelectAdjustor>();
        QVxSelectAdjustorUtil::AddSelectionInferEngines(adjustor.get());
        m_selector.SetAdjustor(adjustor);
    }

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_selector.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return &m_filter; }

private:
    // The order matters: the selector takes the address of the filter, and the resolver that of
    // the selector, so each must be built after, and destroyed before, the one it points to.
    ZOxSelectionFilter m_filter;
    QVxCmdSelectorState m_selector;
    ZOxTargetStateResolver m_resolver;
};

// The default command, which can also run a step for somebody in another document.
class DefaultCmd : public QVxSelectCmd
{
public:
    explicit DefaultCmd(ZOxSceneDoc* document) : QVxSelectCmd(document)
    {
        AddSetManipulator(&m_composite);
        AddSetManipulator(&m_annotations);
    }

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void ActivateCustomState(ZOxState* state) override { m_steps.Run(state); }
    void DeActivateCustomState() override { m_steps.Run(nullptr); }

private:
    // Alternates between the command's usual selection and a state lent from outside.
    class Steps : public ZOxComplexState
    {
    public:
        explicit Steps(QVxSelectCmd& command) : m_command(command) {}

        // While active, the reactivation leads to OnNextState, which takes up the stored state at
        // once; otherwise it waits there until this state is entered. Null drops a waiting state
        // and goes back to selecting.
        void Run(ZOxState* custom)
        {
            m_custom = custom;
            if (IsActive())
                GetResolver()->ReActivate(this, yux::kReplaced);
        }
        ZOxState* OnNextState(ZOxState*) override
        {
            ZOxState* custom = std::exchange(m_custom, nullptr); // once, then the user selects again
            return custom ? custom : m_command.GetSelectCmdState();
        }
        // Backing out of a lent state ends it just as finishing does, as m_custom is empty by
        // then.
        ZOxState* OnPreviousState(ZOxState* finished) override { return OnNextState(finished); }

    private:
        QVxSelectCmd& m_command;
        ZOxState* m_custom = nullptr;
    };

    QVx3daCompositeManipulator m_composite;
    QVx3daSetManipulator m_annotations;
    // The resolver takes the address of m_steps, so m_steps stands before it.
    Steps m_steps{*this};
    ZOxTargetStateResolver m_resolver{&m_steps};
};

class PickTextCommand : public JAxTextCommand
{
public:
    PickTextCommand()
        : JAxTextCommand(L"Pick", L"Runs a picking step with the option flags of a selector.\r\n"
                                  L"Usage: Pick <flags> [faces] [edges] [planes] ...")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return L"There is no document.";
        // Base 0 lets the prefix decide: 17, 0x11 and 021 all give 17. Text that is no number
        // gives 0.
        const auto flags = static_cast<uint32_t>(std::wcstoul(parameters.Parameter(0).c_str(), nullptr, 0));
        ZOxSelectionFilter filter;
        for (size_t i = 1; i < parameters.Parameters(); ++i) {
            const auto kind = PickKind::MakeItem(parameters.Parameter(i));
            // A wrong name ends the command here, before anything is added to the document.
            if (!kind)
                return L"Nothing is called " + parameters.Parameter(i) + L".";
            filter.Add(kind);
        }
        auto command = std::make_unique<PickCmd>(document, flags, std::move(filter));
        // Taken before the move, since the pointer is empty afterwards while the object lives on
        // in the user interface.
        PickCmd& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        return {};
    }
} s_pickTextCommand;
} // namespace

// Called when somebody is going to work in the document.
extern "C" void SetUpDocument(ZOxSceneDoc* document)
{
    auto command = std::make_unique<DefaultCmd>(document);
    // Needs the command, so it has to run before SetStaticCommand takes it over.
    PickKind::ServeDefaults(*command, *document);
    CommonListener::AddAll(document); // those of the default command too
    document->UI()->SetStaticCommand(std::move(command));
    CommandArea::SetUpAll(document);
}

// Called when the user gets to see the document.
extern "C" void SetUpViews(ZOxSceneDoc* document)
{
    // GetNextView moves the position on and makes it null after the last view. Views of other
    // classes are passed over.
    for (POSITION position = document->GetFirstViewPosition(); position;)
        if (auto* view = dynamic_cast<VOxSceneView*>(document->GetNextView(position)))
            ViewArea::SetUpAll(view);
}
