#include "ZOSrv/Linked/RefdFile.h"

#include "JAxShared/Util.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZOxRefdFile, TQuIDed)

ZOxRefdFile::ZOxRefdFile() = default;

std::vector<TQuRef<ZOxRefdFile>> ZOxRefdFile::GetAll(const TQuDatabase& database)
{
    std::vector<TQuRef<ZOxRefdFile>> files;
    database.MainSegment().ForEach([&](TQuIDed& object) {
        if (auto* file = dynamic_cast<ZOxRefdFile*>(&object))
            files.emplace_back(file);
    });
    return files;
}

ZOxOleClientItem* ZOxRefdFile::GetCntrItem() const
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(this);
    POSITION position = document ? document->GetStartPosition() : nullptr;
    while (position)
        if (ZOxOleClientItem* item = document->GetNextClientItem(position); item && item->GetTQuDbId() == GetTQuDbId())
            return item;
    return nullptr;
}

bool ZOxRefdFile::IsFound() const
{
    return JAxSharedUtil::VerifyFileExists(GetPath());
}

bool ZOxRefdFile::IsOfOtherProgram() const
{
    std::string extension = ToPath(m_path.Get()).extension().string();
    std::ranges::transform(extension, extension.begin(), [](unsigned char each) { return std::tolower(each); });
    return extension == ".kdr";
}
