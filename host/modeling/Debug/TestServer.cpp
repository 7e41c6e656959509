// The application as other programs drive it, and the test server that it makes for them: an object that computes and
// compares checksums.
#include "Debug/ModelChecksum.h"
#include "Windows/System/Automation.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"

#include <fstream>

namespace {
// A caller gets the number of a method by name and passes it to Invoke, which hands the arguments
// to Call for checking. Results go back through pointers that the caller gives as last arguments,
// not through the result of Invoke.
class TestServer : public IDispatch
{
public:
    HRESULT GetIDsOfNames(std::wstring_view name, DWORD, int32_t& id) override
    {
        // Zero stands for an unknown name, so the numbers of the members must not include it.
        id = name == L"CalculateChecksum" ? Calculate : name == L"ValidateXml" ? Compare : 0;
        return id ? S_OK : DISP_E_UNKNOWNNAME;
    }

    HRESULT Invoke(int32_t id, DWORD, DispatchKind, const std::vector<VARIANT>& arguments, VARIANT&) override
    {
        return id == Calculate ? Call(&TestServer::CalculateOfActive, arguments)
               : id == Compare ? Call(&TestServer::CompareTexts, arguments)
                               : DISP_E_MEMBERNOTFOUND;
    }

private:
    enum EMember : int32_t
    {
        Calculate = 1,
        Compare = 2,
    };

    // The expected arguments are taken from the signature of the method, so changing its
    // parameters also changes what callers must pass.
    template <class... Arguments>
    HRESULT Call(HRESULT (TestServer::*member)(const Arguments&...), const std::vector<VARIANT>& arguments)
    {
        if (arguments.size() != sizeof...(Arguments))
            return DISP_E_BADPARAMCOUNT;
        return [&]<size_t... index>(std::index_sequence<index...>) {
            // Gives null for an argument that holds another type; nothing is converted. All are
            // tested before the first is used, so a method runs with a full set or not at all.
            const auto values = std::tuple(std::get_if<Arguments>(&arguments[index])...);
            return (std::get<index>(values) && ...) ? (this->*member)(*std::get<index>(values)...)
                                                    : DISP_E_TYPEMISMATCH;
        }(std::index_sequence_for<Arguments...>());
    }

    HRESULT CalculateOfActive(const bool& hasProperties, const bool& hasAppearances, const bool& hasComponents,
                              std::wstring* const& checksum)
    {
        const ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return E_FAIL;
        const std::wstring text = CalculateChecksum(*document, {hasProperties, hasAppearances, hasComponents}).xml();
        checksum->clear();
        // Line ends become those of Windows: a line feed turns into a carriage return and a line
        // feed.
        for (const wchar_t letter : text)
            *checksum += letter == L'\n' ? std::wstring(L"\r\n") : std::wstring(1, letter);
        return S_OK;
    }

    // The checksums come as texts, the schema as a file. Success means that the comparison was
    // made, not that the models are the same: that is in isSame, which stays untouched when an
    // input cannot be read.
    HRESULT CompareTexts(const std::wstring& first, const std::wstring& second, const std::wstring& schemaFile,
                         const std::wstring& styleSheet, const std::wstring& reportFile, bool* const& isSame)
    {
        KUxXmlElement firstChecksum, secondChecksum, schema;
        if (!firstChecksum.xml(first) || !secondChecksum.xml(second) || !schema.load(schemaFile) ||
            schema.GetName() != L"schema")
            return E_FAIL;
        const KUxXmlElement report = CompareChecksums(firstChecksum, secondChecksum, schema);
        *isSame = report.GetChildren().empty();
        // A report is written only when there are differences; otherwise a file from an earlier
        // run stays as it is.
        return *isSame || WriteReport(report, styleSheet, ToPath(reportFile)) ? S_OK : E_FAIL;
    }

    // Whoever opens it sees it as the style sheet beside it says.
    static bool WriteReport(const KUxXmlElement& report, const std::wstring& styleSheet, std::filesystem::path file)
    {
        // With an error code, a path that does not exist is simply no directory and throws
        // nothing.
        std::error_code error;
        if (std::filesystem::is_directory(file, error))
            file /= "ChcksumValidationReport.xml";
        KUxXmlElement link(L"link");
        link[L"href"] = styleSheet;
        // Lets the XML writer escape the address, then cuts from the first space to the last
        // quote: for a&b.xsl that leaves href="a&amp;b.xsl" with the space in front, which
        // separates it from the type.
        std::wstring escaped = link.xml(); // <link href="..." />
        escaped = escaped.substr(0, escaped.rfind(L'"') + 1).substr(escaped.find(L' '));
        std::ofstream stream(file, std::ios::binary);
        stream << "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<?xml-stylesheet type=\"text/xsl\"" << ToUtf8(escaped)
               << "?>\n"
               << ToUtf8(report.xml());
        // Closing writes what is still buffered, so only afterwards does the state tell whether
        // all of it arrived.
        stream.close();
        return !stream.fail();
    }
};

// Knows a single member, by number only, as no name is resolved. It accepts exactly one argument,
// the text with the name of the test server, and makes a new server for each call.
class AutomatedApplication : public IDispatch
{
public:
    HRESULT GetIDsOfNames(std::wstring_view, DWORD, int32_t&) override { return DISP_E_UNKNOWNNAME; }
    HRESULT Invoke(int32_t id, DWORD, DispatchKind, const std::vector<VARIANT>& arguments, VARIANT& result) override
    {
        constexpr int32_t kMakeObject = 0x03000153;
        if (id != kMakeObject)
            return DISP_E_MEMBERNOTFOUND;
        if (arguments != std::vector<VARIANT>{std::wstring(L"TestServer.Utility")})
            return E_INVALIDARG;
        result = SmartPtr<IDispatch>(MakeCounted<TestServer>());
        return S_OK;
    }
};

// Can be found as long as the module is loaded.
const AutomationServer s_server(JAxGUID::FromName("Zedadaro.Application"), {}, MakeCounted<AutomatedApplication>(),
                                L"Zedadaro.Application");
} // namespace
