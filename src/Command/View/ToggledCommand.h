// Commands whose button stays pressed while they run: pressing it again ends them.
#pragma once

class ZOxDocCmd;

void ToggleCommand(ZOxDocCmd& command);
