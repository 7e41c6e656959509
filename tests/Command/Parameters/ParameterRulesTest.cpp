// Rules that others have for parameters, as the Parameters dialog shows them.
#include "Bench.h"
#include "Command/Parameters/ParameterEquationCmdEvent.h"

using testing::HasSubstr;
using testing::Not;

TEST(ParameterRules, GoByTheNamesOfParameters)
{
    // Supplies a rule for the name Width whenever the dialog's event asks. The rule is one string
    // with parts divided by tabs, and the last part is the text looked for in the dialog.
    TQuFunctionalObjectObserver engine([](TQuEvent& event) {
        auto& question = dynamic_cast<QVxParameterEquationCmdEvent&>(event);
        question.GetParameterRules()[L"Width"] = L"os\tinner\to\tas wide as the door";
        return false;
    });
    TQuNotifier::NotifyOnEventTo(QVxParameterEquationCmdEvent::GetSubject(), engine, kBeforeChange);

    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS"});
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("door")));
    // Renaming d0 is enough to bring up the rule, which no row showed before.
    bench.Play({"click cell d0 \"Parameter Name\"", "type Width", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"as wide as the door\""));
}
