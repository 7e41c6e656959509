// What the open documents keep in memory: how many objects of which classes are in their segments.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class TQuSegment;

class TQuSegmentStats
{
public:
    struct Entry // a segment of a document
    {
        std::wstring name; // in its group
        bool isSelected = true;
    };
    struct Group
    {
        std::wstring name;
        std::vector<std::shared_ptr<Entry>> entries;
    };
    enum EMode
    {
        EachClass,
        SegmentsOnly,
    };
    enum EOption : uint32_t // further columns for each class
    {
        Bytes = 1,
        LowestId = 2,
        HighestId = 4,
        BaseClass = 8,
    };

    struct Usage // of a document or of a segment
    {
        std::wstring name;
        uint64_t reserved = 0, committed = 0, allocated = 0; // bytes: the heap gives objects no less than they ask for
        int objects = 0;
        int ids = 0;                // also those of deleted objects that may come back
        int loaded = 0, opened = 0; // segments that came from a file, and all
        std::vector<Usage> segments = {};
        std::wstring path = {}; // of a document that was saved
    };

    static std::wstring GetName(const TQuSegment& segment);
    static std::vector<Usage> GetUsage(); // of all documents, and last of what belongs to none

    // Both keep what is selected in each segment; `refresh` looks anew which ones there are.
    static const std::vector<Group>& GetVectorBySegment(bool refresh);
    static const std::vector<Group>& GetVectorByDocument(bool refresh);

    // Writes the selected segments into a table whose columns are separated by commas. False: it couldn't be written.
    static bool RunAllocationReport(const std::wstring& file, bool byDocuments, EMode mode, uint32_t options);
};
