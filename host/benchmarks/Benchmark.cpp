/*
 * Runs the benchmarks in a fixed order and prints them under headings to one stream. The
 * transactions are measured here, on a database without a view; the other measurements are in
 * functions of their own. Require and Change serve the benchmarks that have to build documents
 * first: a failed result becomes an exception, so no times are printed for something that was
 * never made.
 */
#include "benchmarks/Benchmark.h"

#include "JAxShared/TextCommand.h"
#include "Windows/Text/Format.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/Real.h"
#include "WyKernel/Unit.h"
#include "ZOSrv/SceneDoc.h"
#include "benchmarks/AnalysisBenchmark.h"
#include "benchmarks/AnnotationBenchmark.h"
#include "benchmarks/FamilyBenchmark.h"
#include "benchmarks/HoverBenchmark.h"
#include "benchmarks/NodesBenchmark.h"
#include "benchmarks/OccurrenceBenchmark.h"
#include "benchmarks/ParameterBenchmark.h"
#include "benchmarks/PickBenchmark.h"
#include "benchmarks/PlateBenchmark.h"
#include "benchmarks/StylesEditorBenchmark.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/TxnMgr.h"

#include <iomanip>

namespace {
// The mean time of one run, in microseconds.
template <class Action> double Measure(int count, Action action)
{
    // A steady clock isn't affected when the system time is set. The action gets the number of its
    // run, so that each run can do something new, and the count must not be zero.
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < count; ++i)
        action(i);
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / count;
}

TQuRef<KYxReal> AddParameter(KYxPart& part, int number)
{
    TQuRef<KYxReal> parameter;
    part.GetFragment()->NewUserParameter(L"p" + std::to_wstring(number), L"1 mm", KYxUnitSimple::Metre, parameter);
    return parameter;
}

// Neither may grow with the size of the document.
void MeasureTransactions(std::ostream& output, int objectCount)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    // Fills the document before anything is timed.
    for (int i = 0; i < objectCount; ++i)
        AddParameter(*part, i);
    // The numbers go on without a gap or a repetition. With 100 objects, p0 to p99 are there, p100
    // is the one to change, and the additions below are p101 to p2100.
    const TQuRef<KYxReal> changed = AddParameter(*part, objectCount);

    const auto transact = [&](auto action) {
        uint32_t transaction = 0;
        TQuTxnMgr::StartTxn(&database, L"Measured", transaction);
        action();
        TQuTxnMgr::CommitTxn(transaction);
    };
    constexpr int kCount = 2000;
    // The value differs from run to run, so there is something to change in each transaction.
    const double change = Measure(kCount, [&](int i) { transact([&] { changed->SetValue(i + 1); }); });
    // These runs enlarge the document themselves: one that began with 100 objects has 2101 in the
    // end.
    const double addition =
        Measure(kCount, [&](int i) { transact([&] { AddParameter(*part, objectCount + 1 + i); }); });
    output << std::setw(7) << objectCount << " objects: change one " << change << " us, add one " << addition
           << " us\n";
}
} // namespace

void RunBenchmark(Application& application, std::ostream& output, double startUpMilliseconds)
{
    // The fixed notation with one decimal stays set on the stream, so the benchmarks below print
    // their numbers in this way without setting it again.
    output << std::fixed << std::setprecision(1) << "start-up: " << startUpMilliseconds << " ms\n\nplates in a view\n";
    MeasureShownPlates(application, output); // while nothing else has taken memory
    output << "\npicking\n";
    MeasurePicking(output);
    output << "\ntransactions\n";
    // The sizes are a thousandfold apart, so a cost that grows with the document shows as a
    // difference between the two lines.
    for (const int count : {100, 100'000})
        MeasureTransactions(output, count);
    output << "\na plate\n";
    MeasurePlate(output);
    output << "\nwhat faces are like\n";
    MeasureAnalysis(output);
    MeasureOccurrences(application, output);
    output << "\nannotations\n";
    MeasureAnnotations(application, output);
    output << "\nunder the mouse\n";
    MeasureHovering(application, output); // from here on parts come first
    // This benchmark is a text command and hands back its report as wide text, which is converted
    // for the stream.
    output << "\nfrom the text editor into the model\n" << ToUtf8(JAxTextCommand::Run(L"MeasureTexts"));
    output << "\nthe styles editor\n";
    MeasureStylesEditor(application, output);
    output << "\nthe Parameters dialog\n";
    MeasureParameters(application, output);
    output << "\na family\n";
    MeasureFamily(application, output);
    output << "\nthe nodes of a model, for developers\n";
    MeasureNodes(application, output);
}

void Require(const JAxResult& result)
{
    if (result.IsError())
        throw std::runtime_error("what is to be measured can't be made");
}

void Change(ZOxSceneDoc& document, const std::function<void()>& action)
{
    // StartTxn fills in the number with which CommitTxn ends the same transaction. What the action
    // does lies between the two, and either failing counts as an error.
    uint32_t transaction = 0;
    Require(TQuTxnMgr::StartTxn(&document.GetTQuDb(), L"Measured", transaction));
    action();
    Require(TQuTxnMgr::CommitTxn(transaction));
}
