/*
 * Drives another program through COM Automation, calling its properties and methods by name.
 * StartPelmora finds the class id and attaches to a running instance or creates one; OpenDrawing
 * then looks for the path among the open drawings and opens the file if it isn't there. Either way
 * the drawing is activated at the end. A failing call ends the attempt with false.
 */
#include "Command/Document/OpenInPelmora.h"

#include "MFC/App.h"
#include "MFC/String.h"
#include "Windows/System/Automation.h"
#include "Windows/System/Registry.h"
#include "ZOUI/Prompter.h"

namespace {
constexpr wchar_t kPelmoraId[] = L"Pelmora.Application";
constexpr int32_t kNormalWindow = 1, kMinimizedWindow = 2;
// True is -1 in Automation, not 1.
constexpr int32_t kVisible = -1;
} // namespace

// Installed for one user, the program is only found among that user's classes.
static HRESULT FindPelmora(JAxGUID& classId)
{
    if (SUCCEEDED(CLSIDFromProgID(kPelmoraId, classId)))
        return S_OK;
    const std::wstring key = std::wstring(L"SOFTWARE\\Classes\\") + kPelmoraId + L"\\CLSID";
    // A missing value or one that isn't text leads to E_FAIL, which StartPelmora treats as a
    // program that isn't there.
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, key, {});
    const auto* const text = value ? std::get_if<std::wstring>(&value->data) : nullptr;
    return text ? CLSIDFromString(*text, classId) : E_FAIL;
}

static SmartPtr<IDispatch> StartPelmora()
{
    const CWaitCursor wait;
    JAxGUID classId;
    if (!SUCCEEDED(FindPelmora(classId)))
        return {};

    SmartPtr<IDispatch> application;
    // A running instance is preferred to a second one. Its window is touched only when minimized,
    // so a maximized one keeps its size.
    if (SUCCEEDED(GetActiveObject(classId, application))) {
        VARIANT state;
        if (SUCCEEDED(GetProperty(*application, L"WindowState", state)) && ToInteger(state) == kMinimizedWindow)
            PutProperty(*application, L"WindowState", kNormalWindow);
    } else if (SUCCEEDED(CoCreateInstance(classId, application))) {
        PutProperty(*application, L"Visible", kVisible);
    }
    return application;
}

static SmartPtr<IDispatch> GetObject(const VARIANT& value)
{
    // Anything but an object gives null, so callers test the pointer before they use it.
    const auto* const object = std::get_if<SmartPtr<IDispatch>>(&value);
    return object ? *object : nullptr;
}

static bool ActivateDrawing(IDispatch& drawing)
{
    VARIANT ignored;
    return SUCCEEDED(CallMethod(drawing, L"Activate", {}, ignored));
}

static bool OpenDrawing(IDispatch& application, const std::wstring& path)
{
    const CWaitCursor wait;
    VARIANT value;
    if (!SUCCEEDED(GetProperty(application, L"Documents", value)))
        return false;
    const SmartPtr<IDispatch> drawings = GetObject(value);
    if (!drawings || !SUCCEEDED(GetProperty(*drawings, L"Count", value)))
        return false;

    const std::optional<int32_t> count = ToInteger(value);
    if (!count)
        return false;
    // Items count from 0: with a Count of 2, items 0 and 1 are asked. Paths are compared without
    // regard to case, as Windows file names are. One unreadable item ends the search with false,
    // and nothing is opened.
    for (int32_t i = 0; i < *count; ++i) {
        if (!SUCCEEDED(CallMethod(*drawings, L"Item", {i}, value)))
            return false;
        const SmartPtr<IDispatch> drawing = GetObject(value);
        if (!drawing || !SUCCEEDED(GetProperty(*drawing, L"FullName", value)))
            return false;
        const auto* const name = std::get_if<std::wstring>(&value);
        if (!name)
            return false;
        if (CString(*name).CompareNoCase(path) == 0)
            return ActivateDrawing(*drawing);
    }

    // Some versions know no third argument.
    value = {};
    // The shorter call is made only after the longer one has failed.
    if (!SUCCEEDED(CallMethod(*drawings, L"Open", {path, false, std::wstring()}, value)) &&
        !SUCCEEDED(CallMethod(*drawings, L"Open", {path, false}, value)))
        return false;
    const SmartPtr<IDispatch> opened = GetObject(value);
    return opened && ActivateDrawing(*opened);
}

bool QVxOpenInPelmora::StartPelmAndOpenFile(const std::wstring& path)
{
    const SmartPtr<IDispatch> application = StartPelmora();
    if (application)
        return OpenDrawing(*application, path);
    // The prompt is for a program that couldn't be started; a drawing that fails to open gives
    // false without a prompt from here.
    ZOxPrompter::PromptEx(L"dm_DLPK_PELM_NOT_INSTALLED");
    return false;
}
