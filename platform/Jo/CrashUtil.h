// What was being drawn when drawing broke off: a note for each picture that was begun and never finished.
#pragma once

#include <vector>

class JOxCrashUtil
{
public:
    static JOxCrashUtil* GetOpenGL(); // that of the process

    int GetCount() const { return int(m_records.size()); }
    // Two numbers, or the mark of a new frame. False when there is no such record.
    bool GetCrash(int index, int& first, int& second, bool& isFrame) const;
    void Reset() { m_records.clear(); }

    void BeginFrame(int width, int height); // pixels
    void EndFrame();                        // forgets it: nothing has happened

private:
    struct Record
    {
        int first, second;
        bool isFrame;
    };
    std::vector<Record> m_records;
};
