// Commands that the library calls and that other modules will bring: until then scenarios can print which were called.
#include "Steps.h"
#include "ZOUI/CommandSupport.h"

#include <ostream>

namespace {
class AwaitedCommand : public ZOxCommandSupport
{
public:
    explicit AwaitedCommand(UINT id) : ZOxCommandSupport(id), m_id(id) {}

    static std::vector<UINT>& GetCalls()
    {
        static std::vector<UINT> calls;
        return calls;
    }
    void OnCommand() override { GetCalls().push_back(m_id); }

private:
    UINT m_id;
};

const AwaitedCommand editDimension(29622);

const StepArea area([](Scenario& scenario, Application&, const Folders&) {
    AwaitedCommand::GetCalls().clear();
    scenario.AddPrint("calls", [](std::ostream& output) {
        for (const UINT id : std::exchange(AwaitedCommand::GetCalls(), {}))
            output << "command " << id << "\n";
    });
});
} // namespace
