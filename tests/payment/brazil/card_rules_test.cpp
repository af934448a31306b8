/*
 * Tries the rules for Brazilian cards by themselves, without an app or a page: taxpayer numbers,
 * brands, expiry dates and the grouping of digits. Each test walks through a table of inputs with
 * their expected results. The day for the expiry dates is handed in, so the results do not depend
 * on when the tests run.
 */
#include "payment/brazil/card_rules.h"

#include "payment/brazil/validador_cpf_cnpj.h"

namespace {

TEST(TaxpayerNumbers, EachFaultHasItsCodeAndMessage) {
    // Code 0 stands for no fault, 1 for the length, 2 for one digit repeated and 3 for the check
    // digits. In 529982247-33 the second check digit suits the wrong first one, so only a check of
    // the first finds it; in -26 only the second is wrong. 12345678909 covers a remainder of 1,
    // which gives the check digit 0.
    const std::tuple<QString, int, QString> cpfs[] = {
        {"52998224725", 0, ""},
        {"12345678909", 0, ""},
        {"", 1, "CPF não possui 11 digitos."},
        {"529982247250", 1, "CPF não possui 11 digitos."},
        {"77777777777", 2, "CPF não permitido."},
        {"52998224726", 3, "CPF inválido."},
        {"52998224733", 3, "CPF inválido."},
    };
    const std::tuple<QString, int, QString> cnpjs[] = {
        {"11222333000181", 0, ""},
        {"52998224725", 1, "CNPJ não possui 14 digitos."},
        {"11111111111111", 2, "CNPJ não permitido."},
        {"11222333000182", 3, "CNPJ inválido."},
        {"11222333000190", 3, "CNPJ inválido."},
    };
    const auto expect = [](auto check, const auto& cases) {
        for (const auto& [number, code, message] : cases) {
            // A good number brings no error. The default one has code 0 and an empty message, so
            // good and faulty rows can share the same comparison.
            const auto error = check(number).value_or(ValidadorCPFCNPJ::Error{});
            EXPECT_EQ(error.codigo, code) << number.toStdString();
            EXPECT_EQ(error.mensagem, message);
        }
    };
    expect(ValidadorCPFCNPJ::validarCPF, cpfs);
    expect(ValidadorCPFCNPJ::validarCNPJ, cnpjs);
}

TEST(CardRules, TheFirstBrandThatFitsWins) {
    // Some rows need more than the first digits: 606282 with fifteen digits has no brand, and a
    // sixteenth makes it a Hipercard. Close neighbours differ too, as 5066 is Aura and 5067 begins
    // an Elo.
    const std::pair<QString, QString> cases[] = {
        {"34", "American Express"},
        {"4389350", "Visa"},
        {"644", "Discover Network"},
        {"2221", "MasterCard"},
        {"55", "MasterCard"},
        {"606282000000000", ""},
        {"6062820000000000", "Hipercard"},
        {"5066", "Aura"},
        {"5067241234567890", "Elo"},
        {"509048", "Elo"},
        {"636368", "Elo"},
        {"38", "Diners"},
        {"1", ""},
        {"", ""},
    };
    for (const auto& [digits, name] : cases) EXPECT_EQ(CardBrand::of(digits).name, name) << digits.toStdString();
}

TEST(CardRules, ACardIsGoodFromThisMonthUntilJustUnderTwentyYearsAhead) {
    using enum CardExpiry::Problem;
    // Seen from June 2024, 05/44 is the last good month and 06/44 the first beyond. A wrong month
    // within a possible year counts as Month, while 12/23 and 01/45 count as Year. An empty text
    // fails at the month.
    const std::pair<QString, CardExpiry::Problem> cases[] = {
        {"06/24", None},  {"05/25", None}, {"05/44", None}, {"05/24", Month}, {"06/44", Month}, {"13/30", Month},
        {"00/30", Month}, {"", Month},     {"12/23", Year}, {"01/45", Year},  {"07/3", Year},   {"07/30/1", Year},
    };
    for (const auto& [text, problem] : cases)
        EXPECT_EQ(CardExpiry::of(text).problem({2024, 6, 15}), problem) << text.toStdString();
}

TEST(CardRules, TheCaretStaysBehindItsDigit) {
    // The bar marks the caret. In "12349| 5678" it stands behind the 9, and still does after
    // regrouping: "1234 9|567 8".
    const std::tuple<GroupedDigits (GroupedDigits::*)() const, QString, QString> cases[] = {
        {&GroupedDigits::asCardNumber, "12345|", "1234 5|"},
        {&GroupedDigits::asCardNumber, "12349| 5678", "1234 9|567 8"},
        {&GroupedDigits::asCardNumber, "1234|5678", "1234| 5678"},
        {&GroupedDigits::asCardNumber, "1234 |", "1234|"},
        {&GroupedDigits::asCardNumber, "12x|4 5678 9", "12|45 6789"},
        {&GroupedDigits::asExpiry, "3|", "03|"},
        {&GroupedDigits::asExpiry, "1|", "1|"},
        {&GroupedDigits::asExpiry, "052|", "05/2|"},
        {&GroupedDigits::asCpf, "529982|24725", "529.982|.247-25"},
    };
    for (const auto& [regroup, before, after] : cases) {
        // The bar's index is the caret's place, since taking the bar out moves nothing before it.
        GroupedDigits result = (GroupedDigits{QString(before).remove('|'), int(before.indexOf('|'))}.*regroup)();
        EXPECT_EQ(result.text.insert(result.caret, '|'), after);
    }
}

}  // namespace
