#pragma once

#include <QString>
#include <optional>

// Checks Brazilian taxpayer numbers, given as digits: a person's CPF and a company's CNPJ.
class ValidadorCPFCNPJ {
public:
    enum Codigo { Passes, WrongLength, NotAllowed, WrongCheckDigits };
    struct Error {
        Codigo codigo;
        QString mensagem;
    };

    // Nothing for a valid number.
    static std::optional<Error> validarCPF(const QString& number);
    static std::optional<Error> validarCNPJ(const QString& number);

    // The length, and that it is not one digit repeated.
    static Codigo verificarComunsCPF(const QString& number);
    static Codigo verificarComunsCNPJ(const QString& number);
    static bool validarDigitosCPF(const QString& number);
    static bool validarDigitosCNPJ(const QString& number);
};
