/*
 * Supplies the tester nickname that is compiled into the program, and compares nicknames with such
 * a name, ignoring case.
 */
#include "shell/settings/SettingsStores.h"

#include <boost/algorithm/string/predicate.hpp>

namespace shell {

std::string TesterNickname() {
    return FRACAS_TESTER_NICKNAME;
}

bool IsTesterNickname(const std::string& nickname, const std::string& testerNickname) {
    return !testerNickname.empty() && boost::iequals(nickname, testerNickname, std::locale::classic());
}

} // namespace shell
