// Turns for work that can wait until the application has nothing else to do.
#pragma once

// Gets idle turns while it exists.
class JAxIdle
{
public:
    JAxIdle();
    JAxIdle(const JAxIdle&) = delete;
    JAxIdle& operator=(const JAxIdle&) = delete;
    virtual ~JAxIdle();

    // `count` is the number of turns since the last message. True asks for another one.
    virtual bool OnIdle(int count) = 0;

    // Called by the application's message loop: one turn for each. True: somebody wants another one.
    static bool GiveTurn(int count);
};
