/*
 * Keeps the named texts of a part in one attribute, which is attached when the first note is
 * needed; looking for notes never creates it.
 */
#include "ky/Text/Notes.h"

#include "WyKernel/Fragment.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxNotes, KYxAttribute)

KYxNotes::KYxNotes() = default;

TQuRef<KYxString> KYxNotes::Find(const KYxPart& part, const std::wstring& name)
{
    const TQuRef<KYxNotes> notes = TQu::FindAttribute<KYxNotes>(part);
    const TQuRef<KYxString>* note = notes ? notes->m_notes.Find(name) : nullptr;
    return note ? *note : nullptr;
}

TQuRef<KYxString> KYxNotes::Need(KYxPart& part, const std::wstring& name)
{
    if (TQuRef<KYxString> note = Find(part, name))
        return note;
    // Find gives nothing both when the part has no attribute and when the attribute lacks the
    // name, so an attribute is made in the first case alone. An entry that holds an empty
    // reference also gets here and is set to a new note.
    TQuRef<KYxNotes> notes = TQu::FindAttribute<KYxNotes>(part);
    if (!notes) {
        notes = TQuNew<KYxNotes>(*part.GetSegment());
        TQu::AddAttribute(part, *notes);
    }
    const TQuRef<KYxString> note = part.GetFragment()->New<KYxString>();
    note->Rename(name);
    notes->m_notes.Set(name, note);
    return note;
}

std::vector<TQuRef<KYxString>> KYxNotes::GetAll(const KYxPart& part)
{
    std::vector<TQuRef<KYxString>> all;
    if (const TQuRef<KYxNotes> notes = TQu::FindAttribute<KYxNotes>(part))
        for (const auto& [name, note] : notes->m_notes)
            if (note)
                all.push_back(note);
    return all;
}
