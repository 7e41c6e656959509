// A command that the user gives inputs to. The framework knows it by its framework command, whose only state runs the
// inputs of the interactor one after the other.
#pragma once

#include "JAx/Async.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Interaction/Interactor.h"

#include <vector>

class WAxCommand : public JAxQOxAsyncSupport
{
public:
    WAxCommand(ZOxSceneDoc* document, uint32_t id, bool endsOthers = true);
    WAxCommand(const WAxCommand&) = delete;
    WAxCommand& operator=(const WAxCommand&) = delete;
    ~WAxCommand() override;

    ZOxSceneDoc* SceneDoc() const { return m_document; }
    uint32_t CommandId() const { return m_id; }
    ZOxDocStateCmd* GetFWCommand() const;
    // What a command group takes: the framework command, which owns the command from then on.
    static std::unique_ptr<ZOxCommand> MakeFWCommand(std::unique_ptr<WAxCommand> command);

    virtual std::unique_ptr<WAxInteractor> CreateInteractor() = 0; // null: the command can't run
    virtual bool OnShouldEnable() { return true; }
    virtual bool OnShouldShow() { return true; } // asked by modules that list commands

    WAxInteractor* RunningInteractor() const { return m_interactor.get(); } // null while the command doesn't run
    void Terminate(int64_t reason);                                         // with a yux code
    void Restart();                                                         // with a new interactor

    static WAxCommand* GetFromFWCommand(const ZOxCommand* command); // null: it is an ordinary one
    static WAxCommand* GetActive(const ZOxSceneDoc* document);      // that the user works with; null: none
    static bool IsWAxActive(const ZOxSceneDoc* document) { return GetActive(document) != nullptr; }

    // Enter, Esc and Tab belong to the running command, wherever the focus is. True: the key is used up, and nobody
    // else hears of its release.
    static bool PreTranslateMessage(const MSG& message);

private:
    class FWCommand;
    friend class WAxInteractor;

    bool StartInteractor();
    void EndInteractor();
    void RunAnew(); // the state of the interactor's active input

    ZOxSceneDoc* m_document;
    uint32_t m_id;
    std::unique_ptr<FWCommand> m_ownFWCommand; // until a group takes it
    FWCommand* m_fwCommand;
    std::unique_ptr<WAxInteractor> m_interactor;
    std::vector<std::unique_ptr<WAxInteractor>> m_ended; // whose handlers may still run
};
