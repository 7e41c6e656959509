// Operations that tell how an edge or a face was made.
#include "DebugCommands/Model/BodyOperation.h"
#include "DebugCommands/Model/BodyReport.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Part/HoleFactory.h"
#include "ky/Part/Pattern.h"

namespace {

// The last of the picks that is one.
template <class Selection> SmartPtr<Selection> FindLastPick(const QVxBodyRun& run)
{
    // Searched from the back, past picks of other kinds: with edge A, edge B and face C, a search
    // for edges gives B. Without a fitting pick the result is null, which the callers test.
    for (auto pick = run.picks.rbegin(); pick != run.picks.rend(); ++pick)
        if (const auto selection = DynamicCast<Selection>(*pick))
            return selection;
    return nullptr;
}

void WriteFaceReport(QVxBodyRun& run, const wchar_t* usualName, const std::wstring& text)
{
    // Without a file name, the usual name is put into the folder of the debug file: if that were
    // D:\out\a.txt, the hole report would go to D:\out\DebugHoleInfo.txt.
    const std::wstring path =
        run.file.empty() ? FromPath(ToPath(KYxUtil::GetDebugFile()).parent_path() / ToPath(usualName)) : run.file;
    // WriteWholeFile returns something true when it fails. Only a file that was written completely
    // gets its name into `run.written`.
    if (WriteWholeFile(ToPath(path), ToUtf8(text)))
        TellUnwritten(path);
    else
        run.written = path;
}

// Nobody offers more of bends and punches yet.
void WriteSheetMetalInfo(QVxBodyRun& run)
{
    // The file is written in either case: with the heading alone if an edge was picked, otherwise
    // without text.
    WriteFaceReport(run, L"DebugSheetMetalInfo.txt", FindLastPick<QIxEdgeSelection>(run) ? L"Bend Info:\n" : L"");
}

std::wstring DescribeTolerance(const wchar_t* label, const TQuRef<KYxReal>& value)
{
    const KYxRealToleranceInfo& tolerance = value->GetTolerance();
    const TQuRef<KYxFragment> fragment = value->GetFragment();
    // A default tolerance gives no line at all in the report. The fragment is needed because it
    // supplies the units for reading the deviations.
    if (tolerance.type == KYxRealToleranceInfo::Default || !fragment)
        return {};
    // Deviations are stored as text that may be an equation, so they are evaluated in the unit of
    // the value itself. Starting from 0 keeps the result defined whatever becomes of the text.
    const auto read = [&](const std::wstring& text) {
        double deviation = 0;
        KYxUnitUtil::EqnIsDouble(text, deviation, fragment->GetUnitManager(), fragment, &value->GetUnit());
        return deviation;
    };
    // One class is enough to count as a fit, and then both are written, even if one is empty. With
    // H7 and g6 the line ends in "True, H7, g6", without either in "False".
    const bool hasFit = !tolerance.holeClass.empty() || !tolerance.shaftClass.empty();
    return FormatText(L"%s%f, %f, %d, %d, ",
                      {label, read(tolerance.upper), read(tolerance.lower), tolerance.type, tolerance.precision}) +
           (hasFit ? L"True, " + tolerance.holeClass + L", " + tolerance.shaftClass + L" \n" : L"False\n");
}

// Our holes have neither threads nor fasteners, and end flat.
std::wstring DescribeHole(const QOxHoleInfo& hole)
{
    const bool hasCounterbore = hole.type == QOxHoleInfo::Counterbored;
    // The values are bound by position, so their order in the hole info matters.
    const auto& [diameter, depth, counterboreDiameter, counterboreDepth] = hole.values;
    std::wstring text = FormatText(L"    HoleType             (enum)  : %d\n"
                                   L"    HoleDiameter         (double): %f\n"
                                   L"    HoleDepth            (double): %f\n"
                                   L"    CounterboreDiameter  (double): %f\n"
                                   L"    CounterboreDepth     (double): %f\n",
                                   {hole.type, diameter->GetValue(), depth->GetValue(),
                                    hasCounterbore ? counterboreDiameter->GetValue() : 0,
                                    hasCounterbore ? counterboreDepth->GetValue() : 0});
    text += L"    CounterboreAngle     (double): 0.000000\n"
            L"    TaperAngle           (double): 0.000000\n"
            L"    Tapped               (bool)  : false\n"
            L"    ThreadType           (enum)  : 0\n"
            L"    FullDepth            (bool)  : false\n"
            L"    ThreadDepth          (double): 0.000000\n"
            L"    NominalDiameter       (str)  :  \n"
            L"    MajorDiameter         (str)  :  \n"
            L"    DrillPtAngle         (double): 0.000000\n"
            L"    DrillPointType        (enum)  : 0\n"
            L"    CenterPointsNum       (int)  : 1\n"
            L"    TerminationType       (enum) : 0\n"
            L"    IsClearanceHole      (bool)  : false\n"
            L"    FastenerType         (str)   :  \n"
            L"    FastenerSize         (str)   :  \n"
            L"    FastenerFitType      (enum)  : 0\n";
    text += DescribeTolerance(L"    Tol: HoleDiameter        (info)  : ", diameter) +
            DescribeTolerance(L"    Tol: HoleDepth           (info)  : ", depth);
    if (hasCounterbore)
        text += DescribeTolerance(L"    Tol: CounterboreDiameter (info)  : ", counterboreDiameter) +
                DescribeTolerance(L"    Tol: CounterboreDepth    (info)  : ", counterboreDepth);
    return text;
}

// What made the face, and as which occurrence patterns have it: 0 is the original.
std::wstring DescribeFeature(const QIxBodyNode& node, const VYxFACE& face)
{
    // The modeler keeps two numbers with the face: the feature that made it and the copy it
    // belongs to. The feature is looked up by the first and may be missing; then its name is
    // "unknown" and no pattern is listed.
    const uint32_t id = vyx::get_feature(face), copy = vyx::get_copy(face);
    const TQuRef<KYxFeature> feature = node.GetFeature(id);
    std::wstring patterns;
    int count = 0;
    const TQuRef<KYxPart> part = node.GetBody()->GetPart();
    for (const TQuRef<KYxFeature>& each : part ? part->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>())
        if (const auto pattern = TQuRefCast<KYxPattern>(each);
            pattern && feature && (each == feature || pattern->Repeats(*feature)))
            patterns += FormatText(L"    Rectangular pattern          : N(%d), Occ = %d \n",
                                   {count++, each == feature ? copy : 0});
    // The count stands above the patterns, so their lines have to be collected first; by now
    // `count` holds the total.
    return FormatText(L"Feature Type: \n\t%5d, %5d, %s\n\nNum Pattern Info: %d\n",
                      {id, copy, feature ? std::wstring(feature->GetMeta()->GetName()) : L"unknown", count}) +
           patterns;
}

void WriteHoleAndPatternInfo(QVxBodyRun& run)
{
    std::wstring text;
    // Without a picked face the report is still written, but without text.
    if (const auto pick = FindLastPick<QIxFaceSelection>(run)) {
        const VYxFACE face = pick->Face();
        text = FormatText(L"FeatureTag\n\t%5d, %5d\n\n", {vyx::get_feature(face), vyx::get_copy(face)});
        text += DescribeFeature(*pick->GetBodyNode(), face) + L"\nHole Info:\n";
        const auto* holes = TQu::StaticInterfaceSet().Find<QOxHoleFactory>(JAxGuidForQOxHoleFactory);
        const TQuRef<KYxPart> part = pick->GetBodyNode()->GetBody()->GetPart(); // maybe a component
        // The heading has already been added, so it stays with nothing below it if the face
        // belongs to no hole, or if the factory or the part is missing.
        if (const auto hole = holes && part ? holes->GetHoleInfo(face, *part) : std::nullopt)
            text += DescribeHole(*hole);
    }
    WriteFaceReport(run, L"DebugHoleInfo.txt", text);
}

const QVxBodyOperation s_faceReports[] = {
    {L"Debug Sheet Metal Info", WriteSheetMetalInfo},
    {L"Debug Face Hole/Pattern Info", WriteHoleAndPatternInfo},
};

} // namespace
