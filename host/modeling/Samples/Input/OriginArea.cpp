// A command that asks for the origin of something that is placed on the model.
#include "Areas.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSetMgr.h"
#include "Samples/Input/Resources.h"
#include "Scene/Origin/OriginInferenceEngine.h"
#include "Scene/Origin/OriginSelectorBase.h"
#include "Scene/Selector/SelectSorter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

#include <map>
#include <sstream>

namespace {
// Asks for an origin on chosen kinds of geometry and keeps its position as text. The text command
// turns its words into flags for the inference engine and items for the selection filter, and
// starts an OriginCmd, which owns and connects the filter, the engine and the selector. Whenever
// the selector is activated, its origin changes or its prompt is reset, Tell updates the status
// text and this variable. "Origin" without words reads it back.
std::wstring s_originAnswer;

class OriginSelector : public QVxOriginSelectorBase
{
public:
    using QVxOriginSelectorBase::QVxOriginSelectorBase;

    YUxEventTarget* OnActivate() override
    {
        // Replaces the answer of an earlier command at once, before the user has moved the mouse.
        Tell();
        return QVxOriginSelectorBase::OnActivate();
    }
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override
    {
        return OnSelectOrigin(candidate, highlight);
    }
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override
    {
        // The base class is called with the pick back in the set, so that a click accepts the
        // origin that Ctrl held instead of dropping it.
        if (GetSelectionSet()->IsEmpty()) // Ctrl held the origin, and would have taken it back
            GetSelectionSet()->Union(pick);
        return QVxOriginSelectorBase::OnAccept(pick, event);
    }
    void OnCTRLPreSelectionOriginChanged() override { Tell(); }
    // The base class would set a prompt here; Tell picks the one that fits whether there is an
    // origin.
    void ResetPrompt(bool) override { Tell(); }

private:
    void Tell()
    {
        // With nothing preselected, or something that is no origin, the cast gives null. Then the
        // prompt asks for an origin and the answer is "nowhere".
        const auto* origin = dynamic_cast<const QVxOriginSelectionInterface*>(CTRLPreSelection().get());
        SetStatusText(origin ? MSG_MOVE_ORIGIN : MSG_PICK_ORIGIN);
        std::wostringstream text;
        if (origin) {
            // The origin is given in the object's own coordinates; the net matrix takes it to
            // where the object stands.
            const PkGePoint3d point = origin->NetMatrix() * origin->Origin();
            text << point.x << L' ' << point.y << L' ' << point.z;
        } else
            text << L"nowhere";
        s_originAnswer = text.str();
    }
};

class OriginCmd : public ZOxDocStateCmd
{
public:
    // The selector is built with the addresses of the filter and the engine, and the resolver with
    // that of the selector. Members are built in the order of their declaration, so these four
    // have to stay in the order below.
    OriginCmd(ZOxSceneDoc* document, uint32_t kinds, ZOxSelectionFilter filter)
        : ZOxDocStateCmd(document, true), m_filter(std::move(filter)),
          m_selector(document->GetSelectionSetMgr()->Add(L"OriginSelectionSet"), &m_filter,
                     QVxSelectorState::ReplaceOnPick, std::make_shared<QVxOriginAdjustor>(&m_engine)),
          m_resolver(&m_selector)
    {
        m_engine.SetFlag(kinds);
        // Engine and selector refer to each other. The selector got the engine through its
        // adjustor, and the way back can be set only now that both exist.
        m_engine.SetOriginSelector(&m_selector);
        m_selector.SetTarget(new QVxOriginSelectorTarget(&m_selector, m_engine.SnapHelper()), true);
        m_selector.SetSorter(new QVxSelectSorter, true);
        m_selector.SetForcePrehighlight(true);
    }

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_selector.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return &m_filter; }

private:
    ZOxSelectionFilter m_filter;
    QVxOriginInferenceEngine m_engine;
    OriginSelector m_selector;
    ZOxTargetStateResolver m_resolver;
};

class OriginTextCommand : public JAxTextCommand
{
public:
    OriginTextCommand()
        : JAxTextCommand(L"Origin", L"Asks for an origin on the model, or tells where the last one is.\r\n"
                                    L"Usage: Origin [faces] [edges] [planes] [axes]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // Without words nothing is started. The text is empty until an origin has been asked for
        // once.
        if (parameters.Parameters() == 0)
            return s_originAnswer;
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"There is no document.";
        using Engine = QVxOriginInferenceEngine;
        // Each word serves twice: it gives the engine's flag, and it is the name by which PickKind
        // makes the item of the filter. A new word needs both.
        const std::map<std::wstring, uint32_t> flags{{L"faces", Engine::PartFaces},
                                                     {L"edges", Engine::PartEdges},
                                                     {L"planes", Engine::WorkPlanes},
                                                     {L"axes", Engine::WorkAxes}};
        uint32_t kinds = 0;
        ZOxSelectionFilter filter;
        for (size_t i = 0; i < parameters.Parameters(); ++i) {
            const auto flag = flags.find(parameters.Parameter(i));
            // An unknown word returns before a command is made, so "Origin faces corners" starts
            // nothing and keeps the last answer.
            if (flag == flags.end())
                return L"There are no origins on " + parameters.Parameter(i) + L".";
            // The flags add up, so "faces edges" allows origins on both, and repeating a word does
            // not change the flags.
            kinds |= flag->second;
            filter.Add(PickKind::MakeItem(flag->first));
        }
        auto command = std::make_unique<OriginCmd>(document, kinds, std::move(filter));
        // Taken before the move, as the UI owns the command afterwards.
        OriginCmd& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        return {};
    }
} s_originTextCommand;
} // namespace
