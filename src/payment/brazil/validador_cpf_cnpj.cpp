/*
 * Tests CPF and CNPJ numbers with one set of functions, which a Kind tells how long the number is
 * and how its weights run. validate goes from the length over repeated digits to the two check
 * digits and reports the first failure. The public methods pass the right Kind to it or to one of
 * its steps.
 */
#include "payment/brazil/validador_cpf_cnpj.h"

namespace {

using Validador = ValidadorCPFCNPJ;

struct Kind {
    const char* name;
    int length;
    // The weights count up from 2, from the right, and start again after this one.
    int highestWeight;
};
constexpr Kind cpf = {"CPF", 11, 11};
constexpr Kind cnpj = {"CNPJ", 14, 9};

// A missing or non-digit character counts as 0, so an index past the end is allowed.
int digitAt(const QString& number, int index) {
    const char16_t character = index < number.size() ? number[index].unicode() : 0;
    return character >= u'0' && character <= u'9' ? character - u'0' : 0;
}

// Weights the digits before the place, from the right, and compares the result with the digit
// there. For a CPF that starts 123456789 the sum is 9*2 + 8*3 + ... + 1*10 = 210, and 210 % 11 = 1
// asks for 0. With that 0 the next sum is 255, and 255 % 11 = 2 asks for 11 - 2 = 9.
bool hasCheckDigitAt(const Kind& kind, const QString& number, int place) {
    int sum = 0;
    for (int step = 0; step < place; ++step)
        sum += digitAt(number, place - 1 - step) * (2 + step % (kind.highestWeight - 1));
    return digitAt(number, place) == (sum % 11 < 2 ? 0 : 11 - sum % 11);
}

bool hasCheckDigits(const Kind& kind, const QString& number) {
    return hasCheckDigitAt(kind, number, kind.length - 2) && hasCheckDigitAt(kind, number, kind.length - 1);
}

Validador::Codigo commonTest(const Kind& kind, const QString& number) {
    // The length comes first, as number[0] needs a character to be there.
    if (number.size() != kind.length) return Validador::WrongLength;
    // A CPF such as 11111111111 has matching check digits, so repeated digits must be refused
    // here.
    return number.count(number[0]) == kind.length ? Validador::NotAllowed : Validador::Passes;
}

std::optional<Validador::Error> validate(const Kind& kind, const QString& number) {
    const Validador::Codigo codigo = commonTest(kind, number);
    const QString name = kind.name;
    if (codigo == Validador::WrongLength) return {{codigo, name + QString(" não possui %1 digitos.").arg(kind.length)}};
    if (codigo == Validador::NotAllowed) return {{codigo, name + " não permitido."}};
    if (!hasCheckDigits(kind, number)) return {{Validador::WrongCheckDigits, name + " inválido."}};
    return {};
}

}  // namespace

std::optional<ValidadorCPFCNPJ::Error> ValidadorCPFCNPJ::validarCPF(const QString& number) {
    return validate(cpf, number);
}

std::optional<ValidadorCPFCNPJ::Error> ValidadorCPFCNPJ::validarCNPJ(const QString& number) {
    return validate(cnpj, number);
}

ValidadorCPFCNPJ::Codigo ValidadorCPFCNPJ::verificarComunsCPF(const QString& number) {
    return commonTest(cpf, number);
}

ValidadorCPFCNPJ::Codigo ValidadorCPFCNPJ::verificarComunsCNPJ(const QString& number) {
    return commonTest(cnpj, number);
}

bool ValidadorCPFCNPJ::validarDigitosCPF(const QString& number) {
    return hasCheckDigits(cpf, number);
}

bool ValidadorCPFCNPJ::validarDigitosCNPJ(const QString& number) {
    return hasCheckDigits(cnpj, number);
}
