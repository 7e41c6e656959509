/*
 * Replays recorded dialog edits on the state of a weld annotation. The constructor thins the
 * records out by playing them on a copy of the state, so that the annotation itself doesn't change
 * before _Execute plays the rest on its real state and updates the component. ExchangeArguments
 * takes the annotation and the records through the same calls for writing and for reading, so
 * names changed there change both directions at once.
 */
#include "QvSrv/Annotation/WeldSymbolReq.h"

#include "QvSrv/Annotation/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Weld/WeldEdits.h"
#include "ky/Component/Component.h"
#include "tqu/Owned.h"

IMPLEMENT_CHANGE_REQUEST(QVxEditWeldSymbolReq, ZOxChangeRequest, L"EditWeldSymbol")

QVxEditWeldSymbolReq::QVxEditWeldSymbolReq() : ZOxChangeRequest(MSG_QV_CHANGE_ANNOTATION, TQU_CHANGES_MODEL) {}

QVxEditWeldSymbolReq::QVxEditWeldSymbolReq(const TQuRef<ZEx3DAnnotation>& annotation,
                                           const KUxObjectEditRecords& records)
    : QVxEditWeldSymbolReq()
{
    using namespace ZExWeldEdits;
    m_annotation = annotation;

    // A dialog records all values that it shows. Those that the symbol has anyway would only make the transcript long.
    const TQuOwned<ZExDraftingState> copy(annotation->GetState()->NewCopy());
    Player player(TQuRefCast<ZExWeldState>(TQuRef<TQuIDed>(copy)));
    std::vector<KUxObjectEditRecord> place; // of the next value
    for (const KUxObjectEditRecord& record : records) {
        // Has to be asked before Play, which changes the copy that the comparison looks at.
        const bool isNeeded = record.key != kValue || player.GetValue() != record.GetText();
        player.Play(record);
        if (record.key == kPrimaryValues || record.key == kSecondaryValues)
            place = {record};
        else if (record.key == kValueIndex)
            place.push_back(record);
        else if (isNeeded) {
            // A value goes in together with its place, and one that is dropped takes its place
            // along. Primary values, index 2 and a new text give three records; with the text that
            // the copy has already they give none.
            if (record.key == kValue)
                m_records.insert(m_records.end(), place.begin(), place.end());
            m_records.push_back(record);
        }
    }
}

// Each kind of value has a name of its own, so that the line says what it is.
static void ExchangeValue(ZOxRequestArguments& arguments, const std::wstring& name, KUxObjectEditRecord::Value& value)
{
    const auto exchange = [&]<class T>(const wchar_t* kind, T) {
        std::optional<T> held;
        if (const T* present = std::get_if<T>(&value); present && arguments.IsWriting())
            held = *present;
        // In writing, just the kind that the value holds is filled, so a string named Edit1 goes
        // under Edit1Text and the other three stay empty.
        arguments(name + kind, held);
        if (held)
            value = *held;
    };
    exchange(L"Text", std::wstring());
    exchange(L"Int", int32_t());
    exchange(L"Number", uint32_t());
    exchange(L"Flag", bool());
}

void QVxEditWeldSymbolReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Annotation", m_annotation);
    arguments.List(L"Edit", m_records, [&](KUxObjectEditRecord& record, const std::wstring& number) {
        arguments(L"Edit" + number, record.key);
        ExchangeValue(arguments, L"Edit" + number, record.value);
        for (const wchar_t* name : {ZExWeldEdits::kGroup, ZExWeldEdits::kPresetName}) {
            KUxObjectEditRecord::Value value = std::wstring();
            if (const auto found = record.attributes.find(name); found != record.attributes.end())
                value = found->second;
            else if (arguments.IsWriting())
                continue;
            ExchangeValue(arguments, name + number, value);
            // Empty text stands for an attribute that wasn't given, so reading doesn't add one to
            // the record.
            if (value != KUxObjectEditRecord::Value(std::wstring()))
                record.attributes[name] = value;
        }
    });
}

JAxResult QVxEditWeldSymbolReq::_Execute(ZOxSceneDoc*)
{
    const TQuRef<ZExWeldState> state = m_annotation ? m_annotation->GetState<ZExWeldState>() : nullptr;
    if (!state)
        return JAxResult(MSG_QV_OBJECT_GONE);
    ZExWeldEdits::Player player(state);
    for (const KUxObjectEditRecord& record : m_records)
        player.Play(record);
    return KYxComponent::Of(*m_annotation)->Update();
}
