// The line types, colours and weights of a document, and the files from which further line types come.
#pragma once

#include "JOData/Color.h"
#include "KU/LineType.h"

#include <string_view>

class ZOxSceneDoc;

class QOxPkIOxUtilities
{
public:
    struct LinetypeTableRecordInfo // a line type of a file
    {
        std::wstring name;
        std::wstring description;
        std::vector<double> dashes; // as in a KUxLineType

        bool operator==(const LinetypeTableRecordInfo&) const = default;
    };
};

class ZExLineTypeUtil
{
public:
    // False, and the line type stays as it is, when the document has none of that id or name. Case doesn't matter.
    static bool GetLineType(uint32_t id, KUxLineType& lineType, const ZOxSceneDoc* document);
    static bool GetLineType(std::wstring_view name, KUxLineType& lineType, const ZOxSceneDoc* document);

    enum EList : int
    {
        All = 0,
        Standard = 3, // only those that every document has
    };
    static std::vector<KUxLineType> GetLineTypes(const ZOxSceneDoc* document, int list = All); // by id

    // For a change request: redefines the line type of that name, or adds a new one. False when it can't be modified.
    static bool UpdateLineType(const QOxPkIOxUtilities::LinetypeTableRecordInfo& record, ZOxSceneDoc* document);

    // Adds what it can read; see KU/StyleFile.h. False when the file can't be read, or has something else in it.
    static bool LoadLinetypesFromFile(const std::string& path,
                                      std::vector<QOxPkIOxUtilities::LinetypeTableRecordInfo>& records);

    // Pixels for a centimetre, so that a sample shows the pattern more than once.
    static double CalculateScaleForDrawLinetype(uint32_t id, const ZOxSceneDoc* document);

    // Those that every document offers, then the document's own.
    static std::vector<JOxColor> GetLineColors(const ZOxSceneDoc* document = nullptr);
    static bool IsLineColor(uint32_t color, const ZOxSceneDoc* document);  // one of these; a COLORREF
    static void AddLineColor(uint32_t color, ZOxSceneDoc* document);       // for a change request
    static bool GetColorString(const JOxColor& color, std::wstring& name); // false: it has no name

    // In the document's unit of length, with the smallest first. What was added is offered until the document closes.
    static std::vector<std::wstring> GetUILineWeightStrs(const ZOxSceneDoc* document);
    static void AddUILineWeight(double weight, ZOxSceneDoc* document);
};
