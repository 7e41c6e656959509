// The one place that runs after every step, wherever it was made: a change, undo or redo. It runs once after the
// message, whatever has happened in that, and also when another document has come to the front.
#pragma once

class ZOxAfterStep
{
public:
    static void Schedule();

private:
    static void Run();
};
