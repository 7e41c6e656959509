// The road of everything that is written for the user to keep: the new file is written beside the old one, which it
// then replaces. So that one stays as it was when the disk is full, and when it is protected.
#pragma once

#include <filesystem>
#include <functional>
#include <iosfwd>
#include <string_view>
#include <system_error>

// The user has no right to write it. One that isn't there is not protected.
bool IsProtectedFile(const std::filesystem::path& path);

// The error tells why the file is as it was. What the function writes needs no check: a stream that has failed is an
// error here.
[[nodiscard]] std::error_code WriteWholeFile(const std::filesystem::path& path,
                                             const std::function<void(std::ostream&)>& write);
[[nodiscard]] std::error_code WriteWholeFile(const std::filesystem::path& path, std::string_view content);
