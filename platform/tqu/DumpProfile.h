// What transactions compute anew, and how long that takes: recorded only while a developer has switched it on.
#pragma once

#include "JAx/Result.h"
#include "tqu/Ref.h"

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class TQuIDed;
class TQuTxn;

class DumpProfile
{
public:
    struct Record // of one computation, or of all that belong to a transaction
    {
        std::wstring name;
        std::wstring type; // the class of the object; empty for a transaction
        uint32_t objectId = 0;
        TQuRef<TQuIDed> object; // empty once it is gone
        double seconds = 0;     // with all that was computed inside it
        JAxResult error;
        std::any result; // what came out, as its module knows it
        bool isPreview = false;
        std::vector<Record> records; // of what was computed inside it
    };

    static bool IsEnabled() { return s_isEnabled; }
    static void SetEnabled(bool isEnabled); // starts with an empty profile
    static const std::vector<Record>& GetTransactions();

    static bool KeepsResults();
    static void KeepResults(bool keep);
    static bool RecordsPreviews();
    static void RecordPreviews(bool record);

    // A computation takes as long as it lives. One inside another is a part of that.
    class Step
    {
    public:
        Step(const TQuIDed& object, const std::wstring& name)
        {
            if (s_isEnabled)
                Start(object, name);
        }
        Step(const Step&) = delete;
        Step& operator=(const Step&) = delete;
        ~Step()
        {
            if (m_record)
                Finish();
        }

        bool IsRecorded() const { return m_record != nullptr; }
        void SetError(const JAxResult& error) { m_record->error = error; }
        void SetResult(std::any result);
        void OmitIfEmpty() { m_isOmittedIfEmpty = true; } // when nothing was computed inside it

    private:
        void Start(const TQuIDed& object, const std::wstring& name);
        void Finish();

        std::unique_ptr<Record> m_record; // null: nobody wants to know
        Step* m_outer = nullptr;
        int64_t m_start = 0;
        bool m_isOmittedIfEmpty = false;
    };

private:
    static void Add(Record record);         // to the transaction that is open
    static const TQuTxn* FindTransaction(); // the one around all others, in TxnMgr.cpp; null: there is none

    static bool s_isEnabled;
};
