// Writes the saved objects of a database into a text file, and reads them back.
//
//     tqu 1 8                    version, next object id
//     object 3 KYxPlate          id, type, then its members
//      width 2.5
//      holes 2 4 7
//     end 2                      the number of objects, to notice a file that was cut off
#include "tqu/Database.h"

#include "JAx/String.h"
#include "tqu/Resources.h"
#include "tqu/Stream.h"
#include "tqu/TxnMgr.h"
#include "tqu/Value.h"

#include <cstring>
#include <filesystem>
#include <fstream>

namespace {

constexpr char kAttributes[] = "attributes";

TQuMember& MemberAt(TQuIDed& object, const TQuMemberInfo& info)
{
    return *reinterpret_cast<TQuMember*>(reinterpret_cast<char*>(&object) + info.offset);
}

std::wstring SystemError()
{
    return JAx::MakeWideString(std::strerror(errno));
}

struct Line
{
    std::string_view name;
    std::string_view rest;
    size_t number = 0;
};

// Goes through the lines of a file; a line that is cut off counts as none.
class Lines
{
public:
    explicit Lines(std::string_view text) : m_text(text) {}

    bool Next()
    {
        const size_t end = m_text.find('\n');
        if (end == std::string_view::npos)
            return false;
        std::string_view line = m_text.substr(0, end);
        m_text.remove_prefix(end + 1);
        const bool isMember = line.starts_with(' ');
        line.remove_prefix(isMember);
        const size_t blank = std::min(line.find(' '), line.size());
        current = {line.substr(0, blank), line.substr(std::min(blank + 1, line.size())), current.number + 1};
        this->isMember = isMember;
        return true;
    }

    Line current;
    bool isMember = false;

private:
    std::string_view m_text;
};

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
        text += "object " + std::to_string(object.GetObjID()) + ' ' + JAx::MakeNarrowString(meta.GetName()) + '\n';
        for (const TQuMemberInfo& info : meta.GetMembers())
            if (info.type->write) {
                TQuWriter writer(m_main);
                info.type->write(MemberAt(object, info), writer);
                text += ' ' + info.name + ' ' + writer.Text() + '\n';
            }
        if (const std::vector<TQuRef<TQuIDed>> attributes = TQu::GetAttributes(object); !attributes.empty()) {
            TQuWriter writer(m_main);
            writer(attributes);
            text += ' ' + std::string(kAttributes) + ' ' + writer.Text() + '\n';
        }
    });
    if (unsavable)
        return JAxResult(MSG_TQU_CANNOT_SAVE_TYPE, {unsavable->GetName()});

    const std::string temporary = path + ".new";
    std::ofstream file(temporary, std::ios::binary);
    file << "tqu 1 " << m_main.m_nextId << '\n' << text << "end " << count << '\n';
    file.close();
    if (!file || std::rename(temporary.c_str(), path.c_str()) != 0) {
        const std::wstring reason = SystemError();
        std::remove(temporary.c_str());
        return JAxResult(MSG_TQU_CANNOT_WRITE_FILE, {JAx::MakeWideString(path), reason});
    }
    return JAxResult::Ok();
}
