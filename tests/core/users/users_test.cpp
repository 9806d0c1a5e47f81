#include "core/users/users.h"

#include "core/login/login.h"
#include "core/users/login_reports.h"
#include "support/database/test_session.h"

#include <gtest/gtest.h>

namespace {

class Users : public testing::Test
{
protected:
    TestSession session{"ADMINISTRATOR"};
};

TEST_F(Users, WhoeverIsAddedSignsInWithTheIdInCapitals)
{
    ASSERT_TRUE(addUser({" kavita ", "Kavita O'Neill", ""}, " Secret 1 "));
    EXPECT_FALSE(addUser({"Kavita", "Another", ""}, "x"));
    EXPECT_FALSE(logIn("kavita", "Secret 1"));
    ASSERT_TRUE(logIn("KAVITA", "Secret 1"));
    EXPECT_EQ(g_UserName, "KAVITA O'NEILL");
    EXPECT_TRUE(g_Session.settings.hotKey.startsWith("HELPABOUT1=F1,"));
    EXPECT_TRUE(session->selectValue("SELECT SETTINGS FROM USERMAS WHERE USERID = 'KAVITA'").isNull());

    changePassword("KAVITA", "Secret 2");
    EXPECT_FALSE(isPasswordOf("KAVITA", "Secret 1"));
    EXPECT_TRUE(isPasswordOf("KAVITA", "Secret 2"));
    EXPECT_TRUE(isPasswordOf("ANALYST", "analyst")) << "others keep theirs";
    deleteUser("kavita");
    EXPECT_FALSE(findUser("KAVITA"));
}

TEST_F(Users, PasswordsCanBeChangedWhereTheirColumnIsShort)
{
    for (const char* statement : {"ALTER TABLE USERMAS DROP PWD", "ALTER TABLE USERMAS ADD PWD VARCHAR(20)",
                                  "UPDATE USERMAS SET PWD = 'Old one'"})
        session->execute(statement);
    changePassword("ANALYST", "New one");
    EXPECT_TRUE(isPasswordOf("ANALYST", "New one"));
    EXPECT_TRUE(isPasswordOf("ADMIN", "Old one"));
}

TEST_F(Users, WhatAllAreGivenGoesToThoseWithAListOfTheirOwn)
{
    const std::tuple<const char*, const char*, const char*> lists[] = {
        {"FARHAN", "T16,S1,", "T16,S1,T6,"}, {"MEERA", "S2,T6,", "S2,T6,"}, {"RAJIV", "", ""}};
    for (const auto& [user, before, after] : lists)
        changeUser({user, user, before}, "x");
    giveToAll("T6");
    for (const auto& [user, before, after] : lists)
        EXPECT_EQ(findUser(user)->components, after) << user;
}

TEST_F(Users, LoginReports)
{
    session->execute("DELETE FROM USERLOG");
    const std::pair<const char*, const char*> logins_[] = {
        {"MEERA", "'2026-01-31 09:00:00', '2026-01-31 17:30:00'"},
        {"MEERA", "'2026-02-01 08:15:09', NULL"},
        {"RAJIV", "'2026-02-01 10:00:00', '2026-02-02 00:00:00'"},
        {"GONE", "'2026-02-01 10:00:00', '2026-02-01 12:00:00'"}};
    for (const auto& [user, times] : logins_)
        session->execute(
            QString("INSERT INTO USERLOG (USERID, LOGIN, LOGOUT, IP_ADDR) VALUES ('%1', %2, '::1')")
                .arg(user, times));
    EXPECT_EQ(loginsByUser().dump(), "User ID\tUser Name\tLogin Date\tCount\n"
                                     "MEERA\tMEERA D'SOUZA\t01-Feb-26\t2\n"
                                     "RAJIV\tRAJIV MENON\t01-Feb-26\t1\n");
    const QString rows = "User ID\tUser Name\tLogin Date\tLogin Time\tLogout Date\tLogout Time\tIP Address\n"
                         "MEERA\tMEERA D'SOUZA\t01-Feb-26\t08:15:09\t\t\t::1\n"
                         "MEERA\tMEERA D'SOUZA\t31-Jan-26\t09:00:00\t31-Jan-26\t17:30:00\t::1\n";
    EXPECT_EQ(logins(LoginOrder::NewestFirst).dump(), rows);
    EXPECT_EQ(logins(LoginOrder::ByUser).dump(), rows);

    session->execute("UPDATE USERMAS SET LOGIN = '2026-02-01 20:15:09' WHERE USERID = 'MEERA'");
    EXPECT_EQ(usersLoggedIn().dump(), "UserId\tLogin Time\tIP Addr\nMEERA\t08:15:09 PM\t10.20.4.17\n");
}

} // namespace
