#pragma once

#include <istream>

namespace Vexmora {

/// Configures log4cpp from the text of a property file: its usual syntax, and the keys ".compression" and ".textFilter" of
/// rolling files. Raises log4cpp::ConfigureFailure.
void configureFromStream(std::istream& properties);

} // namespace Vexmora
