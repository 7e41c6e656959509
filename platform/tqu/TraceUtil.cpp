/*
 * Records operations in one list for the process, in the order of their beginning, and beside it a
 * stack of those still running. Begin pushes the place of the new entry and End pops it, so calls
 * must pair up and nest. Dropping and clearing entries also adjust the stack, since it refers to
 * the list by index.
 */
#include "tqu/TraceUtil.h"

#include "JAxShared/XmlElement.h"
#include "Windows/System/Path.h"

#include <algorithm>

namespace {
struct Trace
{
    // For a running operation without an entry, because the list was full when it began or has
    // been cleared since.
    static constexpr size_t kNotListed = size_t(-1);

    std::vector<YAZxEventOperation> operations;
    std::vector<size_t> running; // their places in the list, the innermost last
    uint32_t maximum = 1000;
    YAZxTraceUtil::Callback callback = nullptr;
};

Trace& GetTrace()
{
    static Trace trace;
    return trace;
}
} // namespace

std::wstring YAZxEventOperation::CompositeText() const
{
    return m_subject.empty() ? m_name : m_name + L" (" + FromPath(ToPath(m_subject).filename()) + L")";
}

const std::vector<YAZxEventOperation>& YAZxTraceUtil::Operations()
{
    return GetTrace().operations;
}

uint32_t YAZxTraceUtil::GetMaximumOperations()
{
    return GetTrace().maximum;
}

void YAZxTraceUtil::SetMaximumOperations(uint32_t maximum)
{
    GetTrace().maximum = maximum;
    // Stops at an oldest operation that still runs, so the list can stay longer than the maximum.
    while (GetTrace().operations.size() > maximum && DropOldest()) {
    }
}

void YAZxTraceUtil::SetTraceToolCallback(Callback callback)
{
    GetTrace().callback = callback;
}

void YAZxTraceUtil::ClearOperations()
{
    GetTrace().operations.clear();
    // The stack keeps its length, as each of these operations will still call End.
    std::ranges::fill(GetTrace().running, Trace::kNotListed);
}

// False: it still runs.
bool YAZxTraceUtil::DropOldest()
{
    auto& [operations, running, maximum, callback] = GetTrace();
    if (operations.empty() || !operations.front().m_isFinished)
        return false;
    // What an operation encloses follows it with a higher nesting, up to the next 0. With nestings
    // 0, 1, 2, 0 three entries go, and a running operation at place 3 moves to 0.
    const auto next = std::find_if(operations.begin() + 1, operations.end(),
                                   [](const YAZxEventOperation& each) { return each.m_nesting == 0; });
    const size_t dropped = size_t(next - operations.begin());
    operations.erase(operations.begin(), next);
    for (size_t& each : running)
        if (each != Trace::kNotListed)
            each -= dropped;
    return true;
}

void YAZxTraceUtil::Begin(const wchar_t* name, const std::wstring& subject)
{
    Trace& trace = GetTrace();
    while (trace.operations.size() >= trace.maximum && DropOldest()) {
    }
    if (trace.operations.size() >= trace.maximum) {
        // Pushed all the same, or End would pop the place of an enclosing operation.
        trace.running.push_back(Trace::kNotListed);
        return;
    }
    // Only listed operations count, so one inside an unlisted operation moves up a level and its
    // parent is in the list.
    const auto nesting = std::ranges::count_if(trace.running, [](size_t each) { return each != Trace::kNotListed; });
    trace.running.push_back(trace.operations.size());
    trace.operations.emplace_back(name, subject, uint32_t(nesting));
    Tell();
}

void YAZxTraceUtil::End()
{
    Trace& trace = GetTrace();
    const size_t ended = trace.running.back();
    trace.running.pop_back();
    if (ended == Trace::kNotListed)
        return;
    trace.operations[ended].m_isFinished = true;
    Tell();
}

void YAZxTraceUtil::Tell()
{
    if (GetTrace().callback)
        GetTrace().callback();
}

bool YAZxTraceUtil::SaveOperationsAsXml(const std::wstring& path)
{
    KUxXmlElement root(L"YAZxOperations");
    std::vector<KUxXmlElement*> enclosing{&root};
    for (const YAZxEventOperation& operation : Operations()) {
        // Cuts the chain back to the parent. After nestings 0 and 1 it holds the root and two
        // operations; another 1 cuts it to two, and the new element goes into the first operation.
        enclosing.resize(operation.Nesting() + 1);
        KUxXmlElement& element = enclosing.back()->push_back(KUxXmlElement(L"Operation"));
        element[L"name"] = operation.Name();
        element[L"subject"] = operation.Subject();
        element[L"finished"] = operation.Finished() ? L"true" : L"false";
        enclosing.push_back(&element);
    }
    return root.save(path);
}
