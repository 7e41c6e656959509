// Writes the saved objects of a database into a text file, and reads them back.
//
//     tqu 1 8 4026531841         format, next object id, next one of a helper
//     object 3 KYxPlate 2        id, type, how many members follow
//      width 2.5
//      holes 2 4 7
//     end 2 1469598103           the number of objects, to notice a file that was cut off, and a checksum
//
// A member that a file doesn't have keeps its default, and one that is unknown here is skipped. A checksum that isn't
// right keeps nobody from his model, but he is told. Files that people edit, such as templates, go without one.
#include "tqu/Database.h"
#include "tqu/FileTypes.h"

#include "JAx/Checksum.h"
#include "JAx/String.h"
#include "Windows/System/WholeFile.h"
#include "tqu/Recording.h"
#include "tqu/Resources.h"
#include "tqu/Stream.h"
#include "tqu/TxnMgr.h"
#include "tqu/Value.h"

#include <charconv>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <optional>
#include <unordered_map>

namespace {

// Whoever changes the form in which a released version has saved files gives them the next number: versions that don't
// know it refuse the file, instead of losing what is new in it. What has an earlier number is converted in Load, before
// anybody reads it, so that nobody else has to know that there are such files.
constexpr uint32_t kFormat = 1;

constexpr char kAttributes[] = "+"; // in place of a member's name

// Nobody makes so many objects: after a damaged id there would be none left for new ones.
bool IsPlausible(uint32_t id)
{
    constexpr uint32_t kMost = TQuSegment::kFirstHelperId / 2;
    constexpr uint32_t kMostHelpers = (TQuSegment::kFirstFixedId - TQuSegment::kFirstHelperId) / 2;
    return id < kMost || id >= TQuSegment::kFirstFixedId ||
           (id >= TQuSegment::kFirstHelperId && id - TQuSegment::kFirstHelperId < kMostHelpers);
}

TQuMember& MemberAt(TQuIDed& object, const TQuMemberInfo& info)
{
    return *reinterpret_cast<TQuMember*>(reinterpret_cast<char*>(&object) + info.offset);
}

std::wstring SystemError()
{
    return JAx::MakeWideString(std::strerror(errno));
}

// Goes through the lines of a file. What follows the last line end was cut off and counts for nothing.
class Lines
{
public:
    explicit Lines(std::string_view text) : m_text(text) {}

    bool Next()
    {
        const size_t end = m_text.find('\n');
        if (end == std::string_view::npos)
            return false;
        rest = m_text.substr(0, end);
        m_text.remove_prefix(end + 1);
        ++number;
        isMember = rest.starts_with(' ');
        rest.remove_prefix(isMember);
        name = TakeWord();
        return true;
    }

    std::string_view TakeWord()
    {
        const std::string_view word = rest.substr(0, rest.find(' '));
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
        return word;
    }

    bool TakeNumber(uint32_t& number)
    {
        const std::string_view word = TakeWord();
        const char* const end = word.data() + word.size();
        return !word.empty() && std::from_chars(word.data(), end, number).ptr == end;
    }
    bool TakeId(uint32_t& id) { return TakeNumber(id) && id != 0; }

    size_t number = 0;
    bool isMember = false;
    std::string_view name;
    std::string_view rest;

private:
    std::string_view m_text;
};

uint32_t TakeFormat(Lines& lines) // 0: it is another kind of file
{
    uint32_t format = 0;
    return lines.Next() && lines.name == "tqu" && lines.TakeId(format) ? format : 0;
}

bool IsAsSaved(std::string_view text)
{
    const size_t end = text.rfind("\nend ") + 1;
    Lines last(text.substr(end));
    last.Next();
    last.TakeWord(); // the number of objects
    return last.rest.empty() || last.rest == std::to_string(JAx::Checksum(text.substr(0, end)));
}

// The first object to which its own needs lead back; null when there is none.
const TQuIDed* FindCircle(const TQuSegment& segment)
{
    struct Step
    {
        const TQuIDed* object;
        std::vector<TQuRefBase> needs; // that are still to be gone through
    };
    std::vector<Step> way;
    std::unordered_map<const TQuIDed*, bool> isOnWay; // of all that were met
    const TQuIDed* found = nullptr;
    const auto enter = [&](const TQuIDed& object) {
        const auto [met, isNew] = isOnWay.try_emplace(&object, true);
        if (isNew)
            way.push_back({&object, object.GetNeeds()});
        else if (met->second)
            found = &object;
    };
    segment.ForEach([&](const TQuIDed& first) {
        if (!found)
            enter(first);
        while (!found && !way.empty()) {
            Step& last = way.back();
            if (last.needs.empty()) {
                isOnWay[last.object] = false;
                way.pop_back();
                continue;
            }
            const TQuIDed* next = last.needs.back().GetTarget();
            last.needs.pop_back();
            if (next)
                enter(*next);
        }
    });
    return found;
}

} // namespace

JAxResult TQuDatabase::Save(const std::string& path) const
{
    std::string text;
    size_t count = 0;
    const TQuMetaType* unsavable = nullptr;
    m_main.ForEach([&](TQuIDed& object) {
        const TQuMetaType& meta = *object.GetMeta();
        if (meta.IsTransient())
            return;
        if (!meta.GetCreator())
            unsavable = &meta;
        ++count;
        std::string members;
        size_t memberCount = 0;
        const auto add = [&](const std::string& name, TQuWriter& writer) {
            members += ' ' + name + ' ' + writer.Text() + '\n';
            ++memberCount;
        };
        for (const TQuMemberInfo& info : meta.GetMembers()) {
            TQuWriter writer(m_main);
            info.type->write(MemberAt(object, info), writer);
            add(info.name, writer);
        }
        std::vector<TQuRef<TQuIDed>> attributes = TQu::GetAttributes(object);
        std::erase_if(attributes, [&](const TQuRef<TQuIDed>& each) {
            return each->GetSegment() != &m_main || each->GetMeta()->IsTransient();
        });
        if (!attributes.empty()) {
            TQuWriter writer(m_main);
            writer(attributes);
            add(kAttributes, writer);
        }
        text += "object " + std::to_string(object.GetObjID()) + ' ' + JAx::MakeNarrowString(meta.GetName()) + ' ' +
                std::to_string(memberCount) + '\n' + members;
    });
    if (unsavable)
        return JAxResult(MSG_TQU_CANNOT_SAVE_TYPE, {unsavable->GetName()});

    text.insert(0, "tqu " + std::to_string(kFormat) + ' ' + std::to_string(m_main.m_ids.next) + ' ' +
                       std::to_string(m_main.m_helperIds.next) + '\n');
    const std::error_code error = WriteWholeFile(
        path, [&](std::ostream& file) { file << text << "end " << count << ' ' << JAx::Checksum(text) << '\n'; });
    if (error)
        return JAxResult(MSG_TQU_CANNOT_WRITE_FILE, {JAx::MakeWideString(path), JAx::MakeWideString(error.message())});
    return JAxResult::Ok();
}

JAxResult TQuDatabase::Load(const std::string& path)
{
    if (m_main.GetObjectCount() || tqu::CurrentEpoch())
        return JAxResult(MSG_TQU_DATABASE_IN_USE);
    std::ifstream file(path, std::ios::binary);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    if (!file)
        return JAxResult(MSG_TQU_CANNOT_READ_FILE, {JAx::MakeWideString(path), SystemError()});
    if (text.empty())
        return JAxResult(MSG_TQU_EMPTY_FILE, {JAx::MakeWideString(path)});

    TQuTxnMgr::ClearTxns(*this); // undone objects would still hold their ids
    JAxResult result = CreateObjects(text, JAx::MakeWideString(path));
    if (result.IsOk())
        result = ReadMembers(text, JAx::MakeWideString(path));
    if (result.IsError()) {
        m_main.Clear();
        return result;
    }
    std::vector<TQuRef<TQuIDed>> loaded;
    m_main.ForEach([&](TQuIDed& object) { loaded.emplace_back(&object); });
    for (const TQuRef<TQuIDed>& object : loaded)
        if (object)
            object->OnLoaded();
    if (!IsAsSaved(text))
        JAxResult(MSG_TQU_CHANGED_FILE, {JAx::MakeWideString(path)}).PostResult();
    return result;
}

const TQuMetaType* TQu::FindTypeInFile(const std::string& path, const TQuMetaType* base)
{
    std::ifstream file(path, std::ios::binary);
    uint32_t id = 0;
    for (std::string text; std::getline(file, text);)
        if (Lines line(text += '\n'); line.Next() && line.name == "object" && line.TakeId(id))
            if (const TQuMetaType* type = TQuMetaType::Find(JAx::MakeWideString(line.TakeWord()));
                base->IsMetaBaseOf(type))
                return type;
    return nullptr;
}

std::optional<std::string> TQu::FindMemberInFile(const std::string& path, const TQuMetaType* base,
                                                 std::string_view member)
{
    std::ifstream file(path, std::ios::binary);
    bool isInObject = false;
    uint32_t id = 0;
    std::string text;
    std::getline(file, text);
    if (Lines head(text += '\n'); TakeFormat(head) != kFormat)
        return std::nullopt;
    while (std::getline(file, text)) {
        Lines line(text += '\n');
        if (!line.Next())
            continue;
        if (isInObject && !line.isMember)
            return std::nullopt;
        if (isInObject && line.name == member)
            return std::string(line.rest);
        isInObject = isInObject || (line.name == "object" && line.TakeId(id) &&
                                    base->IsMetaBaseOf(TQuMetaType::Find(JAx::MakeWideString(line.TakeWord()))));
    }
    return std::nullopt;
}

JAxResult TQuDatabase::CreateObjects(const std::string& text, const std::wstring& file)
{
    Lines lines(text);
    const auto broken = [&] { return JAxResult(MSG_TQU_BROKEN_FILE, {file, std::to_wstring(lines.number)}); };
    const uint32_t format = TakeFormat(lines);
    if (format > kFormat)
        return JAxResult(MSG_TQU_NEWER_FILE, {file});
    // Objects that a constructor makes for itself get ids that no object of the file has.
    if (!format || !lines.TakeId(m_main.m_ids.next) || !lines.TakeId(m_main.m_helperIds.next) ||
        m_main.IdsFor(m_main.m_ids.next) != &m_main.m_ids || !IsPlausible(m_main.m_ids.next) ||
        m_main.IdsFor(m_main.m_helperIds.next) != &m_main.m_helperIds || !IsPlausible(m_main.m_helperIds.next))
        return broken();
    for (size_t count = 0; lines.Next();) {
        if (lines.isMember)
            continue;
        if (lines.name == "end")
            return lines.TakeWord() == std::to_string(count) ? JAxResult::Ok() : broken();
        uint32_t id = 0;
        if (lines.name != "object" || !lines.TakeId(id) || !IsPlausible(id) || m_main.m_slots.contains(id))
            return broken();
        const std::wstring type = JAx::MakeWideString(lines.TakeWord());
        const TQuMetaType* meta = TQuMetaType::Find(type);
        if (!meta || !meta->GetCreator())
            return JAxResult(MSG_TQU_UNKNOWN_TYPE, {file, type});
        tqu::Birth birth(m_main, *meta, id);
        birth.Finish(*meta->GetCreator()());
        ++count;
    }
    return broken();
}

JAxResult TQuDatabase::ReadMembers(const std::string& text, const std::wstring& file)
{
    Lines lines(text);
    const auto broken = [&](size_t line) { return JAxResult(MSG_TQU_BROKEN_FILE, {file, std::to_wstring(line)}); };
    std::vector<std::pair<TQuRef<TQuIDed>, size_t>> objects; // with their lines
    TQuRef<TQuIDed> object;
    uint32_t count = 0; // of its members that are still to come
    while (lines.Next()) {
        if (!lines.isMember) {
            if (count != 0)
                return broken(lines.number);
            uint32_t id = 0;
            object = lines.name == "object" && lines.TakeId(id) ? m_main.Find(id) : nullptr;
            objects.emplace_back(object, lines.number);
            lines.TakeWord(); // the type
            if (object && !lines.TakeNumber(count))
                return broken(lines.number);
            continue;
        }
        if (!object || count-- == 0)
            return broken(lines.number);
        TQuReader reader(m_main, lines.rest);
        if (lines.name == kAttributes) {
            std::vector<TQuRef<TQuIDed>> attributes;
            reader(attributes);
            for (const TQuRef<TQuIDed>& attribute : attributes)
                if (attribute)
                    TQu::AddAttribute(*object, *attribute);
        }
        for (const TQuMemberInfo& info : object->GetMeta()->GetMembers())
            if (lines.name == info.name)
                info.type->read(MemberAt(*object, info), reader);
        if (reader.HasFailed())
            return broken(lines.number);
    }
    for (const auto& [each, line] : objects)
        if (each && !each->IsWhole())
            return broken(line);
    if (const TQuIDed* circle = FindCircle(m_main))
        for (const auto& [each, line] : objects)
            if (each.get() == circle)
                return broken(line);
    return JAxResult::Ok();
}
