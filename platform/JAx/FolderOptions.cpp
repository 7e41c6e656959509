#include "JAx/FolderOptions.h"

#include <map>

namespace {
std::map<int, int>& Options()
{
    static std::map<int, int> options;
    return options;
}
} // namespace

int JAx::GetFolderOptions(int kind)
{
    const auto found = Options().find(kind);
    return found == Options().end() ? 0 : found->second;
}

void JAx::SetFolderOptions(int kind, int options)
{
    Options()[kind] = options;
}
