// Which files have been loaded, and for whom: a developer's record of the whole process.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class TQuDatabase;

class SegLoadAnalyzer
{
public:
    enum EState : uint32_t
    {
        Marker,
        Opened,      // by the user
        Needed,      // by another document
        NeededAgain, // it had been loaded before
        Failed,
    };

    struct Record
    {
        bool hasSegment = false; // a marker has none
        bool isDead = false;     // the document has been closed since
        bool hasTarget = false;  // the load has a target and a call stack
        std::wstring label, filePath, segment;
        uint32_t state = Marker;
        std::wstring target; // the document that needed the file
        std::wstring callStack;
    };

    // While it exists, files are loaded for the document of that name.
    class Target
    {
    public:
        explicit Target(std::wstring name);
        Target(const Target&) = delete;
        Target& operator=(const Target&) = delete;
        ~Target();

        static std::wstring GetCurrent(); // empty: for nobody but the user

    private:
        std::wstring m_before;
    };

    static SegLoadAnalyzer& Singleton();

    bool isRecording = false;
    bool hasChanged = false; // whoever shows the records resets it

    const std::vector<std::unique_ptr<Record>>& GetRecords() const { return m_records; } // they stay until Clear
    void AddMarker(const std::wstring& text);
    void Clear();

    // Whoever reads a file into a database says so; the database tells when it goes.
    void OnLoaded(const TQuDatabase& database, const std::wstring& file, bool isLoaded);
    void OnDestroyed(const TQuDatabase& database);

private:
    struct Live
    {
        const TQuDatabase* database;
        Record* record;
    };

    std::vector<std::unique_ptr<Record>> m_records;
    std::vector<Live> m_live;
};
