// Whom the fingers lead.
#pragma once

namespace brakken {

class Role;

Role* Player();  // none without a match, and as soon as his body is gone

}  // namespace brakken
