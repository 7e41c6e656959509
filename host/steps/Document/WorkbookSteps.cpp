// The step that writes workbooks, as a spreadsheet program would.
#include "QvSrv/Workbook/Workbook.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Path.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <zip.h>

namespace {

class WorkbookArchive
{
public:
    explicit WorkbookArchive(const std::filesystem::path& file)
        : m_archive(zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr))
    {
    }

    void Add(const char* name, const std::string& content)
    {
        m_parts.push_back(std::make_unique<std::string>(content)); // which is only written in the end
        const std::string& part = *m_parts.back();
        if (m_archive)
            zip_file_add(m_archive, name, zip_source_buffer(m_archive, part.data(), part.size(), 0), ZIP_FL_ENC_UTF_8);
    }

    bool Close() { return m_archive && zip_close(m_archive) == 0; }

private:
    zip_t* m_archive;
    std::vector<std::unique_ptr<std::string>> m_parts;
};

std::string WriteCells(const QVxWorksheet& sheet)
{
    pugi::xml_document document;
    pugi::xml_node data = document.append_child("worksheet").append_child("sheetData");
    for (uint32_t row = 0; row < sheet.GetRowCount(); ++row) {
        pugi::xml_node line = data.append_child("row");
        line.append_attribute("r") = row + 1;
        for (uint32_t column = 0; column < sheet.GetColumnCount(); ++column) {
            const std::string text = ToUtf8(sheet.GetText({row, column}));
            const bool isNumber = !text.empty() && text.find_first_not_of("-.0123456789") == std::string::npos;
            pugi::xml_node cell = line.append_child("c"); // its place is that in the row
            if (text.starts_with('='))
                cell.append_child("f").text() = text.c_str() + 1; // not computed
            else if (isNumber)
                cell.append_child("v").text() = text.c_str();
            else if (!text.empty()) {
                cell.append_attribute("t") = "inlineStr";
                cell.append_child("is").append_child("t").text() = text.c_str();
            }
        }
    }
    std::ostringstream text;
    document.save(text);
    return text.str();
}

void WriteWorkbook(const std::filesystem::path& file, const QVxWorksheet& sheet)
{
    constexpr char kTypes[] =
        R"(<Types><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
<Override PartName="/xl/workbook.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.sheet.main+xml"/>
<Override PartName="/xl/worksheets/sheet1.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/></Types>)";
    const auto relate = [](const std::string& kind, const std::string& target) {
        return R"(<Relationships><Relationship Id="r1" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/)" +
               kind + R"(" Target=")" + target + R"("/></Relationships>)";
    };
    WorkbookArchive archive(file);
    archive.Add("[Content_Types].xml", kTypes);
    archive.Add("_rels/.rels", relate("officeDocument", "xl/workbook.xml"));
    archive.Add("xl/workbook.xml",
                R"(<workbook><sheets><sheet name="Sheet1" sheetId="1" r:id="r1"/></sheets></workbook>)");
    archive.Add("xl/_rels/workbook.xml.rels", relate("worksheet", "worksheets/sheet1.xml"));
    archive.Add("xl/worksheets/sheet1.xml", WriteCells(sheet));
    if (!archive.Close())
        throw std::runtime_error("the workbook can't be written");
}

// - `workbook sizes.xlsx B2 Width C2 25 D2 mm`: writes texts into cells of a workbook, which is made when there is
// none. `=B2*2` is a formula that nobody has computed
const StepArea s_workbookSteps([](Scenario& scenario, Application&, const Folders& folders) {
    scenario.Add("workbook", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        const std::unique_ptr<QVxWorkbook> book = LibXLUtil::CreateBook(FromPath(file));
        QVxWorksheet sheet = book ? book->front() : QVxWorksheet();
        while (!words.AtEnd()) {
            const auto place = QVxCellPlace::FromText(FromUtf8(words.Next("cell")));
            if (!place)
                throw std::runtime_error("a cell is missing, such as B2");
            sheet.SetText(*place, FromUtf8(words.Next("text")));
        }
        if (book || MayWrite(scenario, file)) // what is no workbook would be lost
            WriteWorkbook(file, sheet);
    });
});

} // namespace
