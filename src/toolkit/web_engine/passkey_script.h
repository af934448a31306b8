#pragma once

// For each page from Qt 6.7 on, where the engine knows passkeys and PINs, which the app does not. It would let a page
// wait three minutes at least, while that could offer another way. So it is told what no USB key can answer by a touch,
// and ends its wait when the page wants. The page finds a function of the engine's, and its wishes are read as they
// are.
constexpr auto declinesPasskeys = R"(for (const name of self.CredentialsContainer ? ['get', 'create'] : []) {
    const isUsb = key => !key.transports?.length || key.transports.includes('usb');
    const changed = (wish, changes) => new Proxy({}, {get: (_, key) => key in changes ? changes[key] : wish[key]});
    const ask = async (engine, container, wishes) => {
        const [options] = wishes, wish = options?.publicKey;
        if (!wish || options.mediation == 'conditional' || options.signal?.aborted)
            return Reflect.apply(engine, container, wishes);
        const maker = wish.authenticatorSelection;
        const mayBeUsb = name == 'get' ? [...wish.allowCredentials ?? []].some(isUsb) :
            maker?.residentKey != 'required' && maker?.authenticatorAttachment != 'platform' &&
            !maker?.requireResidentKey;
        const refusal = new DOMException('There is no passkey.', 'NotAllowedError');
        if (!mayBeUsb) throw refusal;
        const end = new AbortController();
        const limit = setTimeout(() => end.abort(refusal), Math.min(Math.max(wish.timeout ?? 300000, 10000), 600000));
        const signal = options.signal ? AbortSignal.any([options.signal, end.signal]) : end.signal;
        const publicKey = name == 'get' && wish.userVerification != 'required' ?
            changed(wish, {userVerification: 'discouraged'}) : wish;
        const answer = Reflect.apply(engine, container, [changed(options, {publicKey, signal})]);
        answer.then(() => clearTimeout(limit), () => clearTimeout(limit));
        return answer;
    };
    CredentialsContainer.prototype[name] = new Proxy(CredentialsContainer.prototype[name], {apply: ask});
})";
