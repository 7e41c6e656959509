// Lets other modules open the dialog for the settings of a ground plane.
#include "Command/GroundPlane/GroundPlaneSettingDlg.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"

namespace {
class QVxQOxGroundPlaneUtil : public QOxGroundPlaneUtil, public TQuStaticInterface
{
public:
    QVxQOxGroundPlaneUtil() : TQuStaticInterface(JAxGuidForQOxGroundPlaneUtil) {}

    bool EditGroundPlaneSettings(GroundPlaneSetting& settings, CWnd* parent) override
    {
        return QVxGroundPlaneSettingDlg(settings, nullptr, parent, false).DoModal() == IDOK;
    }
};

const QVxQOxGroundPlaneUtil s_groundPlaneUtil;
} // namespace
